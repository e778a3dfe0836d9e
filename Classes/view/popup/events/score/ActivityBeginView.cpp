/*
 * Fills the page for the current phase of a score event. init refuses an event without a phase,
 * then shows the phase bar and the score tab; the ranking tab is built when it is first opened,
 * and after that showTab only switches which list is visible. m_event and m_phase are the shared
 * state: showNews replaces both when newer data for the same phase arrives, and refills the lists
 * that exist. A timer updates the countdown and leaves the page at the end of the phase.
 */
#include "Classes/view/popup/events/score/ActivityBeginView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/net/request/events.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/score/ActivityHistoryView.h"
#include "Classes/view/popup/events/score/ActivityRewardView.h"
#include "Classes/view/popup/events/score/ActivityScoreCells.h"

namespace game {

float ActivityBeginView::scoreShare(int score, const Stages& stages) {
    // The marks of the three stages have fixed positions on the bar, whatever scores the stages require.
    const float scores[] = {0, 1.0f * stages[0], 1.0f * stages[1], 1.0f * stages[2], 1.2f * stages[2]};
    // With stages of 100, 300 and 1000, a score of 200 lies halfway through the second part: 0.17
    // + 0.33 * 0.5 = 0.335. The last part runs to 1.2 times the third stage, so 1100 gives 0.92.
    constexpr float shares[] = {0, 0.17f, 0.5f, 0.84f, 1};
    if (score <= 0) return 0;
    // Earlier rounds return for smaller scores, so a score that matches here is above scores[i -
    // 1], and the division is not by zero even if two stages are equal.
    for (std::size_t i = 1; i < std::size(scores); ++i)
        if (score <= scores[i]) return shares[i - 1] + (shares[i] - shares[i - 1]) * (score - scores[i - 1]) / (scores[i] - scores[i - 1]);
    return 1;
}

ActivityBeginView* ActivityBeginView::create(ActivityEventObj* event) { return initialised(new ActivityBeginView, event); }

bool ActivityBeginView::init(ActivityEventObj* event) {
    // The phase is checked before the layout loads, because the code below reads m_phase without a
    // test.
    if (!event || !event->getCurrentPhase() || !loadEventPage(this, "ActivityKingMenu")) return false;
    m_event = event;
    m_phase = event->getCurrentPhase();
    events()->currentEvent.phaseTitle = m_phase->name;
    m_bestLabel->setString(lang(texts::showOverallRanking));
    fitButtonTitle(m_leftBtn, lang(texts::pointsTab));
    fitButtonTitle(m_rightBtn, lang(texts::rankingTab));
    showActPhase();
    showCurrentScore();
    // The names in the ranking include the alliance's tag, so reload it when the alliance changes.
    PageRefresh::addTo(this, {"msg_collect_soldier_add_power", "NeedSendGetAllianceInfo"});
    return true;
}

void ActivityBeginView::bindLayout(LayoutBinder& layout) {
    m_phases.bind(layout);
    BIND_MEMBERS(layout, m_infoList, m_time, m_bestLabel, m_leftBtn, m_rightBtn, m_progrossBarChild, m_dangqian_jifen, m_jifen_tujing,
                 m_My_position, m_rewardBtLabel, m_mingciTXT, m_wanjiaTXT, m_fenshuTXT);
    layout.members("m_numLabel_item", m_stageScores).members("m_nameLabel_item", m_stageNames).members("m_picNode_item", m_stagePictures);
    layout.selector("onCountryClick", this, &ActivityBeginView::onCountryClick)
        .selector("onUnionClick", this, &ActivityBeginView::onUnionClick);
    layout.selector("onClickRankReward", this, &ActivityBeginView::onClickRankReward);
    layout.selector("onClickHistory", this, &ActivityBeginView::onClickHistory);
}

void ActivityBeginView::onEnter() {
    PopupBaseView::onEnter();
    showHud(HudPlainPage);
    setTitleName(m_phase->name);
    showTime();
    schedule(&ActivityBeginView::updateTime, countdownInterval);
    news()->addObserver(this, &ActivityBeginView::showNews, "activityDetailInfoRefresh");
    // Show the data that has arrived while another page covered this one.
    showNews();
}

void ActivityBeginView::askServer() { request::eventDetails(m_event->id); }

void ActivityBeginView::showNews(Object*) {
    ActivityEventObj* event = events()->getEventObjFromArray(m_event->id);
    ActivityEventObj* phase = event ? event->getCurrentPhase() : nullptr;
    // If the phase has ended, keep showing its data: `updateTime` closes the page.
    if (!phase || phase == m_phase || phase->startTime != m_phase->startTime) return;
    // Only a new object for the same phase gets here; the start time identifies the phase.
    m_event = event;
    m_phase = phase;
    showActPhase();
    fillScoreList();
    // An unopened ranking needs no refill: showPhaseRank fills it later from the current m_phase.
    if (m_rankList) fillRankList();
}

void ActivityBeginView::showTime() {
    if (now() > m_event->endTime) return m_time->setString(lang(texts::eventHasEnded));
    // Counts to one second before the end, the moment from which updateTime closes the page.
    m_time->setString(now() < m_phase->startTime ? timeUntil(texts::startsIn, m_phase->startTime)
                                                 : timeUntil(texts::timeLeft, m_phase->endTime - 1));
}

void ActivityBeginView::updateTime(float) {
    showTime();
    // For a phase that ends at 1000 this is true from 999 on. Once the whole event is over it is
    // false, so the page stays open with the text that the event has ended.
    const bool isPhaseOver = now() <= m_event->endTime && now() >= m_phase->endTime - 1;
    // Close the page only if it is on top: otherwise `goBackPopupView` would close the dialog above it.
    if (isPhaseOver && popups()->getCurrentPopupView() == this) popups()->goBackPopupView();
}

void ActivityBeginView::showActPhase() {
    m_phases.showPhases(m_event);
    m_phases.showLevel(m_event->getCurrentLevelActivity());
}

RowList* ActivityBeginView::addList() {
    RowList* list = RowList::create(m_infoList->getContentSize());
    m_infoList->addChild(list);
    return list;
}

void ActivityBeginView::showTab(bool ranking) {
    // The button of the open tab is disabled, so only the other one can be pressed.
    m_leftBtn->setEnabled(ranking);
    m_rightBtn->setEnabled(!ranking);
    m_scoreList->setVisible(!ranking);
    if (m_rankList) m_rankList->setVisible(ranking);
    // The chosen list is used without a test, so callers must create it before they call showTab.
    RowList* shown = ranking ? m_rankList : m_scoreList;
    shown->showTop();
}

void ActivityBeginView::showCurrentScore() {
    if (!m_scoreList) {
        m_scoreList = addList();
        fillScoreList();
    }
    showTab(false);
}

void ActivityBeginView::fillScoreList() {
    // The page is passed as owner so that the new header's labels are tied to its members; the
    // texts are therefore set after this, on each refill.
    std::vector<Node*> rows = {CCBLoadFile("ActivityKingIntegral", nullptr, this)};
    for (const std::string& rule : CCCommonUtils::splitString(m_event->getEventIdString(), "|"))
        rows.push_back(ActivityEarnPointCell::create(rule));
    m_scoreList->setRows(rows);
    m_jifen_tujing->setString(lang(texts::howToEarnPoints));
    m_dangqian_jifen->setString(lang(texts::pointsTab) + ": " + (m_phase->score ? CC_CMDITOA(m_phase->score) : "~"));
    showStages();
}

void ActivityBeginView::showStages() {
    const Array* rows = m_phase->getRewardOne();
    Stages stages{};
    // The bar stays at 0 if there are fewer than three stages, since scoreShare needs all three.
    m_progrossBarChild->setScaleX(0);
    if (rows->count() < stages.size()) return;
    for (int i = 0; i < static_cast<int>(stages.size()); ++i) {
        const Dictionary* stage = CCCommonUtils::castDict(rows->objectAtIndex(i));
        stages[i] = stage->intForKey("score");
        // The node lists are indexed from 1, so the stage with i = 0 goes to entry 1.
        m_stageScores[i + 1]->setString(CC_CMDITOA(stages[i]));
        showStageReward(i + 1, stage->arrayForKey("reward"));
    }
    m_progrossBarChild->setScaleX(scoreShare(m_phase->score, stages));
}

void ActivityBeginView::showStageReward(int stage, const Array* list) {
    constexpr float side = 110, nameSize = 18, nameWidth = 176;
    const std::vector<Reward> rewards = rewardsOf(list);
    // A stage has one picture node and one name label, so an empty or longer reward list fills
    // neither.
    if (rewards.size() != 1) return;
    m_stagePictures[stage]->addChild(createRewardIcon(rewards[0], side));
    m_stageNames[stage]->setFittingString(prizes()->getNameByType(rewards[0].type, rewards[0].id), nameSize, Size(nameWidth, 0));
}

void ActivityBeginView::showPhaseRank() {
    // Built on first use; coming back to the tab reuses the rows and only calls showTop.
    if (!m_rankList) {
        m_rankList = addList();
        fillRankList();
    }
    showTab(true);
}

void ActivityBeginView::fillRankList() {
    std::vector<Node*> rows = {CCBLoadFile("ActivityKingIntegralRank", nullptr, this)};
    const Array* places = m_phase->getRankLst();
    // Without a ranking the list keeps just its header row.
    for (unsigned i = 0; places && i < places->count(); ++i) rows.push_back(ActivityRankScoreCell::create(places->dictAt(i)));
    m_rankList->setRows(rows);
    m_mingciTXT->setString(lang(texts::rankColumn));
    m_wanjiaTXT->setString(lang(texts::lordColumn));
    m_fenshuTXT->setString(lang(texts::points));
    m_My_position->setString(lang(texts::yourRank, placeText(m_phase->rank)));
    m_rewardBtLabel->setString(lang(texts::phaseRewardsButton));
}

void ActivityBeginView::onClickRankReward(Object*, ControlEvent) {
    openDialog(ActivityRewardView::create(m_phase->getReward(), ActivityRewardView::OfPhase, m_phase->rewardRank));
}

void ActivityBeginView::onClickHistory(Object*, ControlEvent) {
    openDialog(ActivityHistoryView::create(ActivityHistoryView::AskServer, m_event));
}

}
