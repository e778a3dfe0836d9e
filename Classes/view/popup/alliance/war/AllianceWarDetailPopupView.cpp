/*
 * Shows one war, either a rally of the alliance or the defence of a target, with a row for each
 * march and possibly one free place. The rows are built from the war record in `m_war`. While a
 * rally gathers, or when the wars are marked as out of date, a timer requests the list of wars.
 * The answer comes back as a notification to `onWarsArrived`, which finds the same war by its
 * march id and rebuilds the rows only if the marches have changed.
 */
#include "Classes/view/popup/alliance/war/AllianceWarDetailPopupView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/guiExt/jumpToTile.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/alliance/war/AllianceWarDetailViewCell.h"
#include "Classes/view/popup/alliance/war/AllianceWarResultView.h"
#include "Classes/view/popup/alliance/war/warScreens.h"

namespace game {

namespace {
constexpr float secondsBetweenQuestions = 5;

/// Whether the war's marches, their times and their numbers of soldiers are the same in both records.
bool isSameMarch(const AllianceTeamInfo& one, const AllianceTeamInfo& other) {
    const auto isSame = [](const auto& march, const auto& now) {
        return march->uuid == now->uuid && march->arrivalTime == now->arrivalTime && march->num == now->num;
    };
    const auto areSame = [&](const auto& before, const auto& after) {
        // With both ends given, lists of different length count as different, so a march that
        // joins or leaves is noticed.
        return std::equal(before.begin(), before.end(), after.begin(), after.end(), isSame);
    };
    return one.marchTime == other.marchTime && areSame(one.member, other.member) && areSame(one.reinforce, other.reinforce);
}
}

AllianceWarDetailPopupView* AllianceWarDetailPopupView::create(AllianceTeamInfo* war, bool) {
    return initialised(new AllianceWarDetailPopupView, war);
}

bool AllianceWarDetailPopupView::init(AllianceTeamInfo* war) {
    if (!load("AllianceWarDetailViewEx", war)) return false;
    initDetailLabels();
    listMarches();
    // Reads `m_war` at the time of the tap, so it follows a record that has been replaced since.
    TapArea::addTo(m_clickNode, [this] { jumpToTile(m_war->targetId, true); });
    startCountdown();
    return true;
}

void AllianceWarDetailPopupView::bindLayout(LayoutBinder& layout) {
    WarDetailPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_targetLabel, m_targetTitle, m_teamLabel, m_teamCountLabel, m_gatherLabel, m_gatherProLabel, m_clickNode,
                 m_defPro, m_atkPro, m_proBaseNode, m_dismissBtn);
}

void AllianceWarDetailPopupView::onEnter() {
    WarDetailPage::onEnter();
    showTitle(lang(warScreens::titleOf(*m_war)), HudWarRecord);
    news()->addObserver(this, &AllianceWarDetailPopupView::onJoinTapped, warScreens::joinTapped);
    news()->addObserver(this, &AllianceWarDetailPopupView::onWarsArrived, warScreens::listArrived);
    news()->addObserver(this, &AllianceWarDetailPopupView::openResults, "alliance_open_war_record");
    schedule(&AllianceWarDetailPopupView::keepUpToDate, secondsBetweenQuestions);
    // The wars can already be out of date, for example because the player has sped up a march on the page that covered this one.
    if (world()->allianceWarDirty) askServer();
}

// The leader is the target's owner in a defence and the attacker in a rally.
bool AllianceWarDetailPopupView::isLeaderSelf() const { return cooperation::isPlayer(isDefence() ? m_war->targetUid : m_war->attackUid); }

void AllianceWarDetailPopupView::listMarches() {
    // Rows are rebuilt from nothing, so a refresh neither doubles marches nor keeps the old free
    // place. In a defence the target's own marches are left out.
    m_members.clear();
    for (const auto& march : isDefence() ? m_war->reinforce : m_war->member)
        if (!isDefence() || march->uid != m_war->targetUid) m_members.push_back(march);
    initEmptyCell();
}

void AllianceWarDetailPopupView::askServer() {
    // The flag stops the timer from sending a second request while one is still under way.
    if (!m_isAsking) request::allianceWars(Outcome(this).raising(m_isAsking));
}

/// Requests the list of wars again if it is out of date, and regularly while a rally gathers: no push from the server says who has joined.
void AllianceWarDetailPopupView::keepUpToDate(float) {
    if (isGathering() || world()->allianceWarDirty) askServer();
}

void AllianceWarDetailPopupView::onWarsArrived(Object* answer) {
    world()->allianceWarDirty = false;
    const auto wars = warScreens::warsOf(answer);
    const auto war = std::find_if(wars.begin(), wars.end(), [this](const auto& each) { return each->marchId == m_war->marchId; });
    if (war == wars.end()) {
        // The war has been cancelled or is over. Ending the countdown closes the page.
        m_war->waitTime = m_war->marchTime = 0;
        return;
    }
    // Shown before the comparison, because `isSameMarch` ignores the target and a new name would
    // be lost at the early return.
    showTarget(**war);
    // Reload the rows only after a change: the player may be pressing one of them.
    if (isSameMarch(*m_war, **war)) return;
    // Has to be read before `listMarches` discards the old rows. The march's uuid carries the open
    // state over to the new record, and it is set before `showList` lays out the rows.
    const std::set<std::string> unfolded = getUnfolded();
    m_war = *war;
    listMarches();
    for (const auto& march : m_members) march->open = unfolded.count(march->uuid) > 0;
    showList();
}

void AllianceWarDetailPopupView::initDetailLabels() {
    m_targetLabel->setString(lang(texts::warTarget));
    showTarget(*m_war);
    m_teamLabel->setString(lang(texts::marches));
    m_gatherLabel->setString(lang(texts::gatheredTroops));
    fitButtonTitle(m_dismissBtn, lang(texts::recallRally));
    // Only the leader of a rally can recall it. For others the button is hidden and the progress
    // bar moves to the middle.
    const bool mayDismiss = !isDefence() && isLeaderSelf();
    m_dismissBtn->setVisible(mayDismiss);
    m_proBaseNode->setPositionX(mayDismiss ? -90 : 0);
}

// Takes the record as a parameter because `onWarsArrived` passes one that is not yet in `m_war`.
void AllianceWarDetailPopupView::showTarget(const AllianceTeamInfo& war) {
    m_targetTitle->setFittingString(lang(texts::targetOfMarch, nameWithAlliance(war.targetName, war.targetAAbbr)), 24, {400, 0});
}

// Must run once per rebuilt list, since a free place already in it would count as a member. A
// defence is full by soldiers, a rally by marches: with a limit of 5, four marches get a free
// place and five do not.
void AllianceWarDetailPopupView::initEmptyCell() {
    int soldiers = 0;
    for (const auto& march : m_members) soldiers += march->num;
    const bool isFull = isDefence() ? soldiers >= m_war->reinforceMax : static_cast<int>(m_members.size()) >= warScreens::memberLimit();
    // The flag for `freePlace` is true on the throne's tile for everyone. Elsewhere it is true
    // only for a player who is not the leader and for whom `getIsAttackPer` is false.
    if (!isFull)
        m_members.emplace_back(freePlace(m_war->targetId == WorldController::throneIndex || (!isLeaderSelf() && !getIsAttackPer())));
}

void AllianceWarDetailPopupView::showProgress(bool isGathering, float passed) {
    constexpr float barWidth = 308;
    m_dismissBtn->setEnabled(isGathering);
    // The bar fills while the rally gathers and empties afterwards: a passed share of 0.25 shows
    // as 0.25 first and as 0.75 later. The parameter hides the method of the same name here.
    const float filled = isGathering ? passed : 1 - passed;
    cooperation::showProgress(m_atkPro, barWidth, isDefence() ? 0 : filled);
    cooperation::showProgress(m_defPro, barWidth, isDefence() ? filled : 0);
}

void AllianceWarDetailPopupView::showCounts() {
    int marches = 0, present = 0;
    for (const auto& march : m_members) {
        // The free place is no march. Those still on their way count as marches but not as present
        // soldiers: three marches of 1,000 with one still coming give 3 and 2,000.
        if (march->index == warScreens::JoinRow) continue;
        ++marches;
        if (!warScreens::isOnItsWay(*march)) present += march->num;
    }
    // Once a team's rally has stopped gathering, the sum above no longer applies and the record's
    // own number is used.
    if (m_war->teamBattle && !isDefence() && !isGathering()) present = m_war->currSoldiers;
    m_teamCountLabel->setString(CC_ITOA(marches) + (isDefence() ? "" : " / " + CC_ITOA(warScreens::memberLimit())));
    m_gatherProLabel->setString(CC_CMDITOA(present) + " / " + CC_CMDITOA(isDefence() ? m_war->reinforceMax : m_war->maxSoldiers));
}

void AllianceWarDetailPopupView::onJoinTapped(Object*) {
    if (isDefence())
        alliances()->openYuanYunView(m_war->targetId);
    else
        joinRally();
}

void AllianceWarDetailPopupView::openResults(Object*) { allianceScreens::open(AllianceWarResultView::create()); }

Size AllianceWarDetailPopupView::tableCellSizeForIndex(TableView*, long index) {
    return {640, AllianceWarDetailViewCell::heightOf(*m_members[index])};
}

TableViewCell* AllianceWarDetailPopupView::tableCellAtIndex(TableView* table, long index) {
    YuanJunInfo* march = m_members[index];
    auto* row = static_cast<AllianceWarDetailViewCell*>(table->dequeueCell());
    if (!row)
        return AllianceWarDetailViewCell::create(march, m_infoList, isLeaderSelf(), m_war->battleType, m_war->teamId, m_war->targetType);
    // A reused row gets only the march and the leader flag. The battle type, team and target type
    // stay as they were at creation, so they must not change while the page shows this war.
    row->setData(march, isLeaderSelf());
    return row;
}

}
