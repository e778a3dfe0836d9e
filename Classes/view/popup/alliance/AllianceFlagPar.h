#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Node that plays the timeline of the layout with the given name.
class FlagAniCCB : public CCAniNode {
public:
    static FlagAniCCB* create(const std::string& layoutName);
    bool init(const std::string& layoutName);

private:
    using CCAniNode::init;
};

/// An alliance's flag with the particle effects of its design.
class AllianceFlagPar : public Node {
public:
    static constexpr int pictureTag = 444;

    static AllianceFlagPar* create(const std::string& picture);
    /// Replaces the children of `holder` with a flag that hangs from the origin of `holder`. In windows at least `growsFrom` points high,
    /// the flag grows with the window's height.
    static AllianceFlagPar* addTo(Node* holder, const std::string& picture, float growsFrom = 852);
    bool init(const std::string& picture);
    /// Moves the flag into the node's content box. Before this call, the flag is centred on the node's origin.
    void setFlagToTop();

private:
    using Node::init;
    void createPar(const std::string& picture);

    CCSafeObject<Node> m_effects;
};

}
