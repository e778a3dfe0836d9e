/*
 * Declares the siege's reward dialog, which keeps only the open tab and its current list. The data
 * itself stays in the ActivityController.
 */
#pragma once

#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class RewardSheet;

/// Dialog with the rewards of the monsters' siege. Unused in the game.
class AllianceActivityRewardView : public PopupBaseView, public LayoutOwner {
public:
    static AllianceActivityRewardView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;

private:
    // The values index m_tabs and also arrive as button tags in onTabClick, so their order must
    // follow the layout.
    enum Tab { Goals, Alliances, Members };
    void bindLayout(LayoutBinder& layout) override;
    void onRewards(Object* result);
    void updateTime(float);
    void showRewardByTab(int tab);
    void showNews(Object*);
    void writeGoals(RewardSheet& sheet);
    void writeRanking(RewardSheet& sheet);
    const Array* rankRewards() const;
    void onCloseClick(Object*, ControlEvent) { closeSelf(); }
    void onTabClick(Object* sender, ControlEvent);
    void onInfoClick(Object*, ControlEvent);
    void onRewardClick(Object*, ControlEvent);

    int m_tab = Goals;
    CCSafeObject<Node> m_clickArea, m_scNode, m_btnNode;
    // The list of the open tab, replaced by each showRewardByTab. showNews reads its position
    // before the redraw and restores it afterwards.
    CCSafeObject<ScrollView> m_list;
    CCSafeObject<CCLabelZD> m_titleTxt, m_timeTxt, m_tipTxt;
    std::vector<CCSafeObject<Button>> m_tabs;
    CCSafeObject<Button> m_rewardBtn, m_playerBtn, m_allianceBtn;
};

}
