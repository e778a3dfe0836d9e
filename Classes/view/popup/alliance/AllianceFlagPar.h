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

/// An alliance's flag with the particle effects of its design, centred on the node's origin.
class AllianceFlagPar : public Node {
public:
    static constexpr int pictureTag = 444;

    static AllianceFlagPar* create(const std::string& picture);
    /// Replaces the children of `holder` with a flag that hangs from the origin of `holder`. The flag is larger in windows at least
    /// `growsFrom` high.
    static AllianceFlagPar* hangFrom(Node* holder, const std::string& picture, float growsFrom = 852);
    bool init(const std::string& picture);
    /// Moves the flag, which is centred on the node's origin at first, into the node's content box.
    void setFlagToTop();

private:
    using Node::init;
    void createPar(const std::string& picture);

    CCSafeObject<Node> m_effects;
};

}
