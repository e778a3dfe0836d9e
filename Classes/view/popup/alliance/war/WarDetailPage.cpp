/*
 * Shared behaviour of pages about one war. `load` stores the war that the other methods read, so
 * it has to succeed before the page is entered or the countdown starts. From then on a timer
 * refreshes the status text, the progress and the header's numbers, and leaves the page when the
 * time is up. Notifications from rows and about changed arrival times edit the march objects in
 * `m_members`, after which the table is reloaded from them.
 */
#include "Classes/view/popup/alliance/war/WarDetailPage.h"

#include <algorithm>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/city/cityTypes.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/alliance/war/warScreens.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

namespace {
constexpr const char* arrivalChanged = "msg_change_alliance_team_arrive_time";

}

// Fails on a missing war before any layout is loaded. The layout has to come before the last
// steps, because they fill nodes that `bindLayout` binds.
bool WarDetailPage::load(const std::string& layoutName, AllianceTeamInfo* war) {
    if (!war || !AllianceListPage::load(layoutName)) return false;
    m_war = war;
    warScreens::showCity(m_cityBaseNode, war->targetCityLevel);
    m_targetPosTxt->setString(cooperation::coordinatesOf(war->targetId));
    return true;
}

void WarDetailPage::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_statusTxt, m_targetPosTxt, m_cityBaseNode);
    layout.selector("jieSanAlliacne", this, &WarDetailPage::jieSanAlliacne);
}

void WarDetailPage::onEnter() {
    AllianceListPage::onEnter();
    news()->addObserver(this, &WarDetailPage::onArrivalChanged, arrivalChanged);
    news()->addObserver(this, &WarDetailPage::onRowTapped, warScreens::rowTapped);
    news()->addObserver(this, &WarDetailPage::onMemberSentHome, warScreens::memberSentHome);
    showList();
}

void WarDetailPage::onExit() {
    AllianceListPage::onExit();
    // Keep observing changed arrival times while the page is covered: the page that speeds up a march covers it.
    news()->addObserver(this, &WarDetailPage::onArrivalChanged, arrivalChanged);
}

void WarDetailPage::startCountdown() {
    m_wasGathering = isGathering();
    showProgress(m_wasGathering, 0);
    // With both times in the past no timer is started, so a page opened for a finished war does
    // not close itself from here.
    if (std::max(m_war->waitTime, m_war->marchTime) <= now()) return;
    schedule(&WarDetailPage::updateTime, countdownInterval);
    // Shows the remaining time at once instead of after the first interval.
    updateTime(0);
}

void WarDetailPage::updateTime(float) {
    const warScreens::Phase phase = warScreens::phaseOf(*m_war);
    if (phase.left <= 0) {
        m_statusTxt->setString("");
        // Go back to the previous page: closing only this page would leave the pages below hidden. While a dialog covers this page,
        // wait for a later call.
        if (popups()->getCurrentPopupView() == this) popups()->goBackPopupView();
        return;
    }
    // The march's progress is measured from its start: a rally sets off when the gathering ends, a single march has a start time of its
    // own.
    const int setOut = m_war->waitTime || m_war->member.empty() ? m_war->waitTime : m_war->member[0]->startTime;
    m_statusTxt->setString(phase.text());
    // Example: a rally with `waitTime` 1000 and `marchTime` 1300 has 200 of its 300 seconds left
    // at 1100, so a third of the march has passed.
    showProgress(isGathering(),
                 1 - fractionOf(phase.left, isGathering() ? m_war->waitTime - m_war->createTime : m_war->marchTime - setOut));
    // True just once, on the call in which the gathering has turned into the march. The rows are
    // then rebuilt, and `showList` updates the counts itself.
    if (std::exchange(m_wasGathering, isGathering()) != isGathering()) return showList();
    // Update the numbers of soldiers together with the countdown, because soldiers are counted only once they have arrived.
    showCounts();
}

bool WarDetailPage::isGathering() const { return m_war->waitTime > now(); }

// Skips the rows for a free place and for the note, whose `index` is `JoinRow` or higher. Returns
// null if the player has no march here.
YuanJunInfo* WarDetailPage::playersMarch() const {
    for (const auto& march : m_members)
        if (march->index < warScreens::JoinRow && cooperation::isPlayer(march->uid)) return march;
    return nullptr;
}

YuanJunInfo* WarDetailPage::freePlace(bool canUse) const {
    YuanJunInfo* place = YuanJunInfo::create();
    place->index = warScreens::JoinRow;
    place->canUse = canUse;
    place->uid = m_war->attackUid;
    place->arrivalTime = m_war->waitTime;
    // A defence accepts reinforcements until the attack arrives, a rally only until it sets off.
    const bool isDefence = m_war->mySide == 0;
    // Example for a defence with `waitTime` 1000 and `marchTime` 1300: the deadline is 1000 while
    // the attackers gather, and 1300 once they have set off.
    place->deadLine = isDefence && !isGathering() ? m_war->marchTime : m_war->waitTime;
    place->isFull = !isDefence && m_war->room() <= 0;
    return place;
}

void WarDetailPage::joinRally() {
    if (buildings()->getMaxLvBuildByType(FUN_BUILD_HALL_OF_WAR) < 1) return flyHintById(texts::needsWarHall);
    // The action holds its own reference to the war instead of using the page, and asks for the
    // free room when it runs, not when the question is shown.
    worldScreens::askIfShielded(
        [war = m_war] { world()->openMarchDeploy(war->attackId, 1, war->room(), MethodJoinRally, -1, war->teamId, war->targetType); });
}

std::set<std::string> WarDetailPage::getUnfolded() const {
    std::set<std::string> ids;
    for (const auto& march : m_members)
        if (march->open) ids.insert(march->uuid);
    return ids;
}

void WarDetailPage::showList() {
    showCounts();
    reloadInPlace(m_table);
}

void WarDetailPage::jieSanAlliacne(Object*, ControlEvent) {
    // The action captures the rally's id and not the page, so it does not depend on the page still
    // being there.
    YesNoDialog::show(lang(texts::askToRecallRally), [rally = m_war->teamId] {
        request::dismissRally(rally);
        popups()->removeAllPopupView();
    });
}

void WarDetailPage::onRowTapped(Object* uuid) {
    float lowerEdge = 0;
    for (std::size_t i = 0; i < m_members.size(); ++i) {
        const bool isTapped = m_members[i]->uuid == textOf(uuid);
        // Flipped before the height is added, so that `lowerEdge` includes the row's new size.
        // Example: two rows of 100 and a tapped row that grows to 250 end at 450; a list 400 high
        // must then be scrolled by at least 50.
        if (isTapped) m_members[i]->open = !m_members[i]->open;
        lowerEdge += tableCellSizeForIndex(m_table, static_cast<long>(i)).height;
        if (isTapped) break;
    }
    reloadInPlace(m_table);
    // Scroll until the whole row is visible.
    const float needed = lowerEdge - m_table->getContentSize().height;
    if (m_table->getContentOffset().y < needed) m_table->setContentOffset({0, needed});
}

void WarDetailPage::onMemberSentHome(Object* uuid) {
    const auto isGone = [&](const auto& march) { return march->uuid == textOf(uuid); };
    // The same march can be in the page's rows and in the war's own lists, so each list is
    // searched. The soldiers are subtracted for `member` alone, which counts them once, and before
    // `erase`, while the iterator is still valid.
    for (auto* marches : {&m_members, &m_war->member, &m_war->reinforce}) {
        const auto march = std::find_if(marches->begin(), marches->end(), isGone);
        if (march == marches->end()) continue;
        if (marches == &m_war->member) m_war->currSoldiers -= (*march)->num;
        marches->erase(march);
    }
    // Reopens a full free place if there is room now. Rows that were not full stay that way.
    for (const auto& place : m_members) place->isFull = place->isFull && m_war->room() <= 0;
    showList();
}

void WarDetailPage::onArrivalChanged(Object* object) {
    const Dictionary* changed = CCCommonUtils::castDict(object);
    for (const auto& march : m_members)
        if (march->uuid == changed->stringForKey("uuid")) march->arrivalTime = changed->intForKey("et");
    showList();
}

}
