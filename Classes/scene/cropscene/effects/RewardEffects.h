#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

// Short animations for what the player gains, which the game does not use. A `type` is a resource code, or 5 for event coins.

namespace game {

class CCLabelZD;

/// Animation of resources that fall onto a heap. Unused in the game.
class DropRdCCB : public CCAniNode {
public:
    static DropRdCCB* create(int type);
    bool init(int type);
    void onEnter() override;

private:
    using CCAniNode::init;
    void drop(Point place);
    int m_type = 0;
};

/// Animation of resources that jump out of the wishing well. Unused in the game.
class DropSacrificeAnim : public CCAniNode, public LayoutOwner {
public:
    static DropSacrificeAnim* create(int type, int multiplier);
    bool init(int type, int multiplier);
    void onEnter() override;

private:
    using CCAniNode::init;
    void bindLayout(LayoutBinder& layout) override;
    void flyAway();

    int m_type = 0, m_multiplier = 0;
    std::vector<CCSafeObject<Node>> m_dropNodes[4];
    std::vector<CCSafeObject<Sprite>> m_icons;
};

/// Animation of the experience and power that a finished building brings. The game shows a text instead.
class FlyCBuildView : public CCAniNode, public LayoutOwner {
public:
    static FlyCBuildView* create();
    bool init() override;
    void onShowInfo(int exp, int power);

private:
    void bindLayout(LayoutBinder& layout) override;
    void raiseDust(float seconds);

    CCSafeObject<Node> m_expItemNode, m_powerItemNode, m_particleNode;
    CCSafeObject<CCLabelZD> m_expName, m_powerName, m_expValue, m_powerValue;
};

}
