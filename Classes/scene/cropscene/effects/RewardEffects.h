#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

// Short shows for a gain. Types are resource codes, and 5 stands for the coins of events.

namespace game {

class CCLabelZD;

/// A resource rains down into a heap; removes itself.
class DropRdCCB : public CCAniNode {
public:
    /// Null for a type that has no such show.
    static DropRdCCB* create(int type);
    bool init(int type);
    void onEnter() override;

private:
    using CCAniNode::init;
    void drop(Point place);
    int m_type = 0;
};

/// What a wish has brought springs up, more of it with more luck, and flies to the main HUD; removes itself.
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
    /// By the least multiplier that fills them: 1, 2, 5 and 10.
    std::vector<CCSafeObject<Node>> m_dropNodes[4];
    std::vector<CCSafeObject<Sprite>> m_icons;
};

/// The experience and power that a finished building brings.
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
