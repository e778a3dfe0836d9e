#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/net/RequestInterval.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;

/// Tab with the snowball game. The player throws snowballs at a snowman for experience; the height of the stack of
/// snowballs multiplies the gain.
class SnowBallActivityViewPopUp : public CCAniNode, public LayoutOwner {
public:
    static SnowBallActivityViewPopUp* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void onResThrowClick(Object* = nullptr, ControlEvent = {});
    void onGoldThrowClick(Object* = nullptr, ControlEvent = {});
    void onClickBuyBtn(Object* = nullptr, ControlEvent = {});
    /// Whether a throw or a purchase is under way.
    bool isBusy() const { return m_isBusy; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void refresh(Object* = nullptr);
    void showTexts();
    void showStack();
    void showSnowMan(bool hit);
    void tick(float = 0);
    void onHelpClick(Object*, ControlEvent);
    void buy();
    void sendThrow(bool withGold);

    // Animating the thrown snowball
    void startThrow();
    void endThrow();
    void takeBall();
    void throwBall();
    void showGain();
    void ballLanded();
    void showMultiplier();

    int m_level = 0;  // the displayed level; during a throw, still the level before the throw
    int m_ballsLeft = 0, m_gain = 0;
    bool m_isBusy = false, m_withGold = false;
    RequestInterval m_interval;
    CCSafeObject<Button> m_resThrowBtn, m_goldThrowBtn, m_buyBtn;
    CCSafeObject<CCLabelZD> m_throwBtnResNum, m_resThrowBtnName, m_throwBtnGoldNum, m_goldThrowBtnName, m_buyBtnName, m_buyBtnGoldNum;
    CCSafeObject<CCLabelZD> m_leftTimeTitleLabel, m_leftTimeLabel, m_expTitleLabel, m_expLabel, m_leftThrowCountLabel;
    CCSafeObject<Sprite> m_resourceSprite;
    CCSafeObject<Node> m_sky, m_lowerNode, m_buyNode, m_throwBallNode, m_targetNode, m_daijiNode, m_beijiNode, m_rewardNode;
    std::vector<CCSafeObject<Node>> m_ballNodes;
    std::vector<CCSafeObject<BitmapLabel>> m_rewardTxts;
};

}
