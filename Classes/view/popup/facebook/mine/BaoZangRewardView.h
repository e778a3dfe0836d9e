/*
 * Declares a dialog that books and shows a reward, and a node that plays a coin animation once;
 * both are made with `create`, which passes its argument to the matching `init`.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Dialog that shows the contents of a treasure. Unused in the game.
class BaoZangRewardView : public LayoutPopup {
public:
    // `reward` must not be null, but its parts `goods` and `gold` are both optional.
    static BaoZangRewardView* create(Dictionary* reward);
    bool init(Dictionary* reward);
    void onEnter() override;
    void onExit() override;

private:
    using PopupBaseView::init;
    void takeItem(const Dictionary* item);
    void takeGold(const Dictionary* gold);
    void onThankClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_clickArea, m_goldPart, m_goldNode, m_icon2;
    CCSafeObject<CCLabelZD> m_rewardTitle, m_reward1, m_reward2;
    CCSafeObject<Button> m_thankBtn;
};

/// Animation of falling coins. Unused in the game.
class FBOpenBoxAni : public CCAniNode, public LayoutOwner {
public:
    // 2, 5 and 10 have pictures of their own; other values share one.
    static FBOpenBoxAni* create(int multiple);
    bool init(int multiple);
    void onEnter() override;

private:
    using Node::init;
    void leave();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Sprite> m_mutiNode, m_oneNode, m_twoNode, m_fiveNode, m_tenNode;
};

}
