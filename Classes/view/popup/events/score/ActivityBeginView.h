#pragma once

#include <array>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/events/PhaseBar.h"

namespace game {

class CCLabelZD;
class RowList;

/// Page for the current phase of a score event: how to earn points, the rewards, and the ranking.
class ActivityBeginView : public PopupBaseView, public LayoutOwner {
public:
    using Stages = std::array<int, 3>;
    /// Returns the part of the progress bar that the score fills, from 0 to 1.
    static float scoreShare(int score, const Stages& stages);

    /// Creates the page; returns null if the event has no current phase.
    static ActivityBeginView* create(ActivityEventObj* event);
    bool init(ActivityEventObj* event);
    void onEnter() override;
    void askServer() override;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void showTime();
    void updateTime(float);
    /// Updates the page after new data has arrived, such as points earned since the page was opened.
    void showNews(Object* = nullptr);
    void showActPhase();
    void showCurrentScore();
    void fillScoreList();
    void showPhaseRank();
    void fillRankList();
    void showTab(bool ranking);
    void showStages();
    void showStageReward(int stage, const Array* rewards);
    RowList* addList();
    void onCountryClick(Object*, ControlEvent) { showCurrentScore(); }
    void onUnionClick(Object*, ControlEvent) { showPhaseRank(); }
    void onClickRankReward(Object*, ControlEvent);
    void onClickHistory(Object*, ControlEvent);

    Ref<ActivityEventObj> m_event, m_phase;
    PhaseBar m_phases;
    CCSafeObject<RowList> m_scoreList, m_rankList;
    CCSafeObject<Node> m_infoList;
    CCSafeObject<NineSlice> m_progrossBarChild;
    CCSafeObject<Button> m_leftBtn, m_rightBtn;
    CCSafeObject<CCLabelZD> m_time, m_bestLabel, m_dangqian_jifen, m_jifen_tujing;
    CCSafeObject<CCLabelZD> m_My_position, m_rewardBtLabel, m_mingciTXT, m_wanjiaTXT, m_fenshuTXT;
    // The score, reward name and picture of each stage, indexed from 1
    std::vector<CCSafeObject<CCLabelZD>> m_stageScores, m_stageNames;
    std::vector<CCSafeObject<Node>> m_stagePictures;
};

}
