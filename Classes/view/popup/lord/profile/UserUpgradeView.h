#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/net/Outcome.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDBMFont;
class CCLabelZDTTF;

/// Dialog that celebrates a level-up of the lord and hands out its reward. Shows the lowest level whose reward has not been collected.
class UserUpgradeView : public LayoutPopup {
public:
    /// Creates the dialog. Returns null if the level's reward has no items; the reward is then collected without a dialog.
    static UserUpgradeView* create();
    /// Whether the dialog is open or waits to be opened, or a reward is being collected.
    static bool exists();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    /// Collects the reward, as a tap outside the dialog does.
    bool answerBackKey() override;

private:
    void showGains();
    void showRewards();
    Node* createReward(const std::string& itemId);
    void bindLayout(LayoutBinder& layout) override;

    void playLvAnim();
    void playLvParticle(float seconds);
    void playGiftAnim(float seconds);
    std::function<void()> flightOfRewards() const;

    void onCollectClick(Object*, ControlEvent) { doRewardCollect(); }
    void hearPlayer(float) { m_hearsPlayer = true; }
    void doRewardCollect();
    void onShareBtnClick(Object* sender, ControlEvent event);
    void shareSuccess(Object*);
    void endShare(float seconds);
    void endWait(Object* = nullptr) { m_sharing = {}; }

    /// The lord's level before the level-up that the dialog shows.
    int m_collectedLevel = 0;
    bool m_hearsPlayer = false, m_isCollected = false;
    std::vector<std::string> m_items;
    std::vector<CCSafeObject<Node>> m_pictures;
    Outcome m_sharing;
    CCSafeObject<CCLabelZD> m_titleLabel, m_lvLabel, m_powLabel, m_skillLabel, m_skillHintLabel, m_rewardTitleLabel;
    CCSafeObject<CCLabelZDBMFont> m_powNumLabel, m_skillNumLabel;
    CCSafeObject<Node> m_touchNode, m_buildBG, m_kuangBG, m_upperNode, m_lowerNode, m_rewardlist, m_hatAnimNode, m_LvAnimNode, m_likeNode,
        m_lvPlate;
    CCSafeObject<Button> m_fbShareBtn, m_collectBtn;
};

}
