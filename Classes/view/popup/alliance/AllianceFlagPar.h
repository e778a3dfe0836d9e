#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

/// Plays the timeline of a layout that has the same name.
class FlagAniCCB : public CCAniNode {
public:
    static FlagAniCCB* create(const std::string& layoutName);
    bool init(const std::string& layoutName);

private:
    using CCAniNode::init;
};

/// An alliance's flag with the effects of its design, centred on the node's origin.
class AllianceFlagPar : public Node {
public:
    static constexpr int pictureTag = 444;

    static AllianceFlagPar* create(const std::string& picture);
    /// As pages show it: in place of the holder's children, hanging from its origin, and larger in windows from this height on.
    static AllianceFlagPar* hangFrom(Node* holder, const std::string& picture, float growsFrom = 852);
    bool init(const std::string& picture);
    /// Moves the flag into the node's own box.
    void setFlagToTop();

private:
    using Node::init;
    void createPar(const std::string& picture);

    CCSafeObject<Node> m_effects;
};

}
