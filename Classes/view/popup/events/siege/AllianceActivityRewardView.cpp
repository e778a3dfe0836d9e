/*
 * Shows what the monster siege pays out, on one tab for goals and two for rankings. The siege's
 * state and the three reward lists live in the ActivityController, so they outlast the dialog.
 * showRewardByTab rebuilds the whole sheet of the chosen tab from them and is the single way to
 * redraw, whether after a tap, the server's answer or news about the siege. init draws what is
 * already known before it asks the server, while a timer updates only the countdown.
 */
#include "Classes/view/popup/events/siege/AllianceActivityRewardView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/titleRow.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/RomanNumber.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/score/ActivityRewardView.h"
#include "Classes/view/popup/events/siege/RewardSheet.h"

namespace game {

namespace {
constexpr const char* rewardGround = "Activity_down-1.png";

// Registers the dialog's factory under its name while static objects are being constructed, so
// nothing in this file has to call it.
const ViewEntry<AllianceActivityRewardView> s_entry("AllianceActivityRewardView", &AllianceActivityRewardView::create, true);

std::string counted(const char* textId, int count) { return lang(textId) + " " + CC_CMDITOA(count); }

std::string stageName(int index) {
    constexpr int romanStages = 30;
    // Index 0 gets the Roman numeral for 1 and index 29 the one for 30. From index 30 on, as for
    // negative indexes, the number is written in digits, so 30 gives "31".
    return lang(texts::numberedWave, index >= 0 && index < romanStages ? romanNumber(index + 1) : CC_ITOA(index + 1));
}

std::string placeOr(int rank, const char* beyond) {
    // A rank of 0 or less means no known place. Before the siege starts this reads as not begun,
    // afterwards as `beyond`, such as "100+".
    return rank > 0 ? CC_CMDITOA(rank) : now() < events()->siege.activityST ? lang(texts::notBegun) : beyond;
}
}

AllianceActivityRewardView* AllianceActivityRewardView::create() { return initialised(new AllianceActivityRewardView); }

bool AllianceActivityRewardView::init() {
    if (!loadEventDialog(this, "AllianceActivityRewardView")) return false;
    onTapBeside(m_clickArea);
    m_titleTxt->setString(lang(texts::monsterSiege));
    m_tipTxt->setString(lang(texts::rewardsMailedAfterEvent));
    setRowOfTitles(
        {{m_tabs[Goals], lang(texts::siegeGoals)}, {m_tabs[Alliances], lang(texts::allianceRank)}, {m_tabs[Members], lang(texts::myRank)}});
    fitButtonTitle(m_rewardBtn, lang(texts::points));
    fitButtonTitle(m_playerBtn, lang(texts::bestSiegeLords));
    fitButtonTitle(m_allianceBtn, lang(texts::bestAlliances));
    // Fills the time label at once, because the timer first fires only after one interval.
    updateTime(0);
    schedule(&AllianceActivityRewardView::updateTime, countdownInterval);
    // Must happen in init: it sets m_list, which showNews uses without a check as soon as onEnter
    // has subscribed to the news.
    showRewardByTab(Goals);
    askServer();
    return true;
}

void AllianceActivityRewardView::askServer() {
    // One request brings all three lists, so the alliance list stands for the others here. While
    // it is empty, each call asks again.
    if (events()->allianceRewards->count() > 0) return;
    (new MonsterSiegeRewardInfoCommand)
        ->sendAndRelease(Outcome(this).spinnerOver(m_scNode).granted(&AllianceActivityRewardView::onRewards));
}

void AllianceActivityRewardView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &AllianceActivityRewardView::showNews, AllianceActivityInfo::news);
}

void AllianceActivityRewardView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickArea, m_scNode, m_btnNode, m_titleTxt, m_timeTxt, m_tipTxt, m_rewardBtn, m_playerBtn, m_allianceBtn);
    layout.members("m_tab", m_tabs);
    layout.selector("onCloseClick", this, &AllianceActivityRewardView::onCloseClick)
        .selector("onTabClick", this, &AllianceActivityRewardView::onTabClick);
    layout.selector("onInfoClick", this, &AllianceActivityRewardView::onInfoClick)
        .selector("onRewardClick", this, &AllianceActivityRewardView::onRewardClick);
}

void AllianceActivityRewardView::onRewards(Object* result) {
    const Dictionary* answer = answerOf(result);
    if (const Dictionary* lists = answer ? answer->dictForKey("msReward") : nullptr) {
        // Each list is replaced only if the answer contains it, so a partial answer keeps what was
        // known. The keys, including "gole", have to match the server's spelling.
        if (Array* list = lists->arrayForKey("allianceKill")) events()->allianceRewards = list;
        if (Array* list = lists->arrayForKey("gole")) events()->siegeGoals = list;
        if (Array* list = lists->arrayForKey("memberKill")) events()->memberRewards = list;
    }
    // Redraws the tab that is open now, which may differ from the one that was open when the
    // request was sent. This also happens if the answer had no lists.
    showRewardByTab(m_tab);
}

void AllianceActivityRewardView::updateTime(float) {
    using Phase = AllianceActivityInfo::Phase;
    const AllianceActivityInfo& siege = events()->siege;
    switch (siege.phaseAt(now())) {
        case Phase::NoData: return m_timeTxt->setString(lang(texts::onCalendar));
        case Phase::Waiting: return m_timeTxt->setString(timeUntil(texts::startsIn, siege.activityST));
        case Phase::Paying: return m_timeTxt->setString(timeUntil(texts::rewardsIn, siege.rewardTime));
        case Phase::Open:
        // Waiting for the call and fighting share one countdown, to the end of the whole event.
        case Phase::Siege: return m_timeTxt->setString(timeUntil(texts::timeLeft, siege.activityET));
        case Phase::Over: return m_timeTxt->setString(lang(texts::siegeHasEnded));
    }
}

void AllianceActivityRewardView::showRewardByTab(int tab) {
    // Has to be set before the sheet is written, because writeRanking and rankRewards read m_tab.
    m_tab = tab;
    selectTab(m_tabs, tab);
    RewardSheet sheet;
    if (tab == Goals)
        writeGoals(sheet);
    else
        writeRanking(sheet);
    // Each redraw produces a new list, so m_list must be updated or showNews would go on moving
    // the old one.
    m_list = sheet.showIn(m_scNode);
}

/// Updates the rewards after the dialog below this one has loaded the siege's state again, for example for a new wave.
void AllianceActivityRewardView::showNews(Object*) {
    // Read before the redraw, which replaces m_list and with it the scroll position.
    const float place = m_list->getContentOffset().y;
    showRewardByTab(m_tab);
    // The player may have dragged the list beyond its end, so limit the restored position.
    const float top = m_list->minContainerOffset().y;
    // With a view 400 high and contents of 1000, top is -600, so -700 becomes -600 and 50 becomes
    // 0. Contents of 300 make top 100, above 0. The maximum then raises the upper limit to 100 as
    // well, since std::clamp needs limits in order.
    m_list->setContentOffset({0, std::clamp(place, top, std::max(0.0f, top))});
}

void AllianceActivityRewardView::writeGoals(RewardSheet& sheet) {
    const AllianceActivityInfo& siege = events()->siege;
    sheet.addLine(lang(texts::siegeGoals), RewardSheet::headColor);
    sheet.addLine(counted(texts::yourKills, siege.userKill));
    sheet.addLine(counted(texts::alliancesKills, siege.allKill));
    for (unsigned i = 0; i < events()->siegeGoals->count(); ++i) {
        const Dictionary* goal = CCCommonUtils::castDict(events()->siegeGoals->objectAtIndex(i));
        const int own = goal->intForKey("memberKill"), common = goal->intForKey("allianceKill");
        // A goal needs both the player's and the alliance's kills. With 7 of 5 own kills but 80 of
        // 100 common ones it is not reached, although the first condition below is shown as met.
        const bool isReached = siege.userKill >= own && siege.allKill >= common;
        sheet.addLine(stageName(goal->intForKey("rank")) + "   " + lang(isReached ? texts::goalReached : texts::goalNotReached),
                      RewardSheet::headColor);
        sheet.addCondition(lang(texts::killsYouNeed) + " " + CC_CMDITOA(own), siege.userKill >= own);
        sheet.addCondition(lang(texts::killsAllianceNeeds) + " " + CC_CMDITOA(common), siege.allKill >= common);
        sheet.addRewards(goal->arrayForKey("reward"), rewardGround);
    }
}

void AllianceActivityRewardView::writeRanking(RewardSheet& sheet) {
    const AllianceActivityInfo& siege = events()->siege;
    const bool isAlliance = m_tab == Alliances;
    sheet.addLine(lang(isAlliance ? texts::theBestAlliances : texts::theBestLords), RewardSheet::headColor);
    sheet.addLine(isAlliance ? counted(texts::alliancesKills, siege.allKill) : counted(texts::yourKills, siege.userKill));
    sheet.addLine(isAlliance ? lang(texts::alliancesSiegeRank) + " " + placeOr(siege.allRank, "100+")
                             : lang(texts::yourSiegeRank) + " " + placeOr(siege.userRank, "5000+"));
    // Only the first place's rewards appear here. onRewardClick opens the rest from the same
    // array, so the two agree.
    sheet.addFirstPlace(rankRewards(), isAlliance ? texts::allianceRank : texts::rankHeading, rewardGround);
    // The same button node is added on each redraw of a ranking tab, so it has to outlive the list
    // that showed it before.
    sheet.add(m_btnNode);
}

const Array* AllianceActivityRewardView::rankRewards() const {
    return m_tab == Alliances ? events()->allianceRewards : events()->memberRewards;
}

// The tag is used directly as the tab, so the tags in the layout must equal the values of Tab.
void AllianceActivityRewardView::onTabClick(Object* sender, ControlEvent) { showRewardByTab(static_cast<Node*>(sender)->getTag()); }

void AllianceActivityRewardView::onInfoClick(Object*, ControlEvent) { openDialog(TipsView::create(lang(texts::howSiegeGoalsWork))); }

void AllianceActivityRewardView::onRewardClick(Object*, ControlEvent) {
    // The group titles come from usualRewardRanks, not from the siege's answer. Both types passed
    // here lead to the same general title.
    openDialog(ActivityRewardView::create(
        rankRewards(), m_tab == Alliances ? ActivityRewardView::OfAlliances : ActivityRewardView::OfMembers, usualRewardRanks));
}

}
