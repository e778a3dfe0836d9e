/*
 * Ranks the members by what they have donated today, this week or ever, with one tab for each
 * span. A tab's first showing sends a request; the answer fills the shared lists in
 * AllianceManager and is announced by a message, on which updateInfo copies the shown span into
 * m_rows and reloads the table. A countdown runs to the time when the ranking is renewed and then
 * asks again. Rows mark the first three places and the player's own entry, and a tap opens a
 * profile or a menu.
 */
#include "Classes/view/popup/alliance/research/AllianceDonateRankView.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/alliance/CooperationCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/cooperationScreens.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
// Indexed by Tab, so the order has to follow that enum. arrived names the message that announces a
// new list, and span selects that list in the shared donations.
constexpr struct {
    const char *titleId, *arrived;
    AllianceManager::DonationSpan span;
} tabs[] = {{texts::donatedToday, "al.donate.rank.today", AllianceManager::DonatedToday},
            {texts::donatedThisWeek, "al.donate.rank.week", AllianceManager::DonatedThisWeek},
            {texts::donatedEver, "al.donate.rank.all", AllianceManager::DonatedEver}};

// Builds a sample row from invented data. Position 0 makes it show the picture for the first
// place.
const ViewEntry<AllianceDonateRankCell> s_row("AllianceDonateRankCell", [] {
    AllianceDonateInfo* member = AllianceDonateInfo::create();
    member->update(rowOf({{"uid", "2"}, {"name", "Magnus Winby"}, {"rank", 5}, {"donation", 1480}, {"alliance_honor", 4440}}), 0);
    Node* row = AllianceDonateRankCell::create(member, 0);
    if (row) row->setContentSize(620, 100);
    return row;
});
}

AllianceDonateRankView* AllianceDonateRankView::create(int) { return initialised(new AllianceDonateRankView); }

bool AllianceDonateRankView::init() {
    if (!load("AllianceDonateRank")) return false;
    for (int tab = Today; tab <= Ever; ++tab) fitButtonTitle(m_tab[tab], lang(tabs[tab].titleId));
    m_timeTitleText->setString(lang(texts::renewsIn, ""));
    m_textTitle1->setString(lang(texts::nameColumn));
    m_textTitle2->setString(lang(texts::donated));
    m_textTitle3->setString(lang(texts::honour));
    PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    return true;
}

void AllianceDonateRankView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_timeTitleText, m_timeLeftText, m_textTitle1, m_textTitle2, m_textTitle3, m_timeNode);
    layout.members("m_tab", m_tab);
    layout.selector("onTabClick", this, &AllianceDonateRankView::onTabClick);
}

void AllianceDonateRankView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::donations), HudPlainPage);
    for (const auto& tab : tabs) news()->addObserver(this, &AllianceDonateRankView::updateInfo, tab.arrived);
    news()->addObserver(this, &AllianceDonateRankView::refreshDataByUid, "msg_alliance_data_change");
    // Shows the list that is already held and, if the tab has not been asked for yet, sends the
    // first request.
    updateInfo();
}

void AllianceDonateRankView::askServer() {
    // Forgets the requests of all tabs, so the other two also ask again when they are next shown.
    m_wasAsked = {};
    ask();
}

void AllianceDonateRankView::ask() {
    // Set before sending, because updateInfo asks whenever this is false: without it, the redraw
    // after an answer would send the next request.
    m_wasAsked[m_shownTab] = true;
    if (!data()->playerInfo.isInAlliance()) return;
    // The outcome only drives the spinner. The list itself arrives through the messages that
    // onEnter observes.
    const Outcome waiting = Outcome().spinnerOver(m_infoList);
    switch (m_shownTab) {
        case Today: return (new AllianceDonateTodayCommand)->sendAndRelease(waiting);
        case ThisWeek: return (new AllianceDonateWeekCommand)->sendAndRelease(waiting);
        case Ever: return (new AllianceDonateAllCommand)->sendAndRelease(waiting);
    }
}

// Runs for the messages of all three tabs but redraws only the shown one, so an answer that
// arrives after a change of tab does not replace the visible list.
void AllianceDonateRankView::updateInfo(Object*) {
    if (!m_wasAsked[m_shownTab]) ask();
    selectTab(m_tab, m_shownTab);
    m_rows = alliances()->donations[tabs[m_shownTab].span];
    m_table->reloadData();
    // The countdown reads m_rows[0], so it must not run with an empty list. The ranking of all
    // time has no countdown.
    m_timeNode->setVisible(m_shownTab != Ever && !m_rows.empty());
    if (!m_timeNode->isVisible()) return unschedule(&AllianceDonateRankView::onTimer);
    schedule(&AllianceDonateRankView::onTimer, countdownInterval);
    // Fills in the time at once instead of after the first tick. If the time has already passed,
    // the call is left to the timer, so that a list with an old time does not trigger a new
    // request from within its own arrival.
    if (m_rows[0]->refreshTime >= now()) onTimer(0);
}

// Shows whole days apart from the rest: 93784 seconds give 1 day and 7384 seconds, which is 2
// hours, 3 minutes and 4 seconds. Below one day the first part is left out.
void AllianceDonateRankView::onTimer(float) {
    const int left = static_cast<int>(m_rows[0]->refreshTime) - now();
    if (left >= 0)
        return m_timeLeftText->setString((left >= secondsPerDay ? CC_ITOA(left / secondsPerDay) + lang(texts::days) + " " : "") +
                                         CC_SECTOA(left % secondsPerDay));
    // Limits how often an expired list is requested. While the interval lasts, the timer keeps
    // running and tries again at the next tick; afterwards it stops, and updateInfo starts it
    // again when the answer comes.
    if (!m_interval.isOver()) return;
    m_interval.begin();
    unschedule(&AllianceDonateRankView::onTimer);
    ask();
}

void AllianceDonateRankView::refreshDataByUid(Object* object) {
    const auto* uid = dynamic_cast<String*>(object);
    if (!uid) return;
    // Removes the member from the shared lists and not from m_rows, because updateInfo overwrites
    // m_rows with a copy of them.
    for (auto& rows : alliances()->donations)
        rows.erase(std::remove_if(rows.begin(), rows.end(), [uid](const auto& row) { return row->uid == uid->getCString(); }), rows.end());
    updateInfo();
}

void AllianceDonateRankView::onTabClick(Object* sender, ControlEvent) {
    // The tag is used as a Tab without a check, so the buttons in the layout need the tags 0, 1
    // and 2.
    m_shownTab = static_cast<Tab>(static_cast<Node*>(sender)->getTag());
    updateInfo();
}

TableViewCell* AllianceDonateRankView::tableCellAtIndex(TableView*, long index) {
    return rowWith<AllianceDonateRankCell>(m_rows[index].get(), index);
}

AllianceDonateRankCell* AllianceDonateRankCell::create(AllianceDonateInfo* member, long position) {
    return initialised(new AllianceDonateRankCell, member, position);
}

bool AllianceDonateRankCell::init(AllianceDonateInfo* member, long position) {
    if (!CCBLoadFile("AllianceDonateRankCell", this, this)) return false;
    TapArea::addTo(
        m_hintBGNode, [this] { onTap(); }, 20);
    setData(member, position);
    return true;
}

void AllianceDonateRankCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_numText, m_text1, m_text2, m_text3, m_headNode, m_rankNode, m_hintBGNode, m_selfheadSpr, m_otherheadSpr);
    layout.members("m_numspr", m_numspr);
    layout.members("m_sprBG", m_sprBG);
}

// Turns a position counted from 0 into pictures counted from 1. Position 1 shows m_numspr[2] and,
// for another member, the ground m_sprBG[2], with no number. Position 3 shows no medal but the
// text 4. The player's own row takes m_sprBG[4] in place of a medal's ground.
void AllianceDonateRankCell::setData(AllianceDonateInfo* member, long position) {
    constexpr long medals = 3, ownGround = 4;
    m_member = member;
    const bool isOwn = cooperation::isPlayer(member->uid);
    PlayerHead::showIn(m_headNode, 60, member->pic.empty() ? "guidePlayerIcon" : member->pic, member->uid, member->picVer);
    // The rank is clamped because it becomes part of a file name; a rank below recruit shows the
    // recruit's picture.
    showPictureIn(m_rankNode, "Alliance_R" + CC_ITOA(std::clamp<int>(member->rank, RANK_RECRUIT, RANK_LEADER)) + ".png", 36);
    for (long medal = 0; medal < medals; ++medal) {
        m_numspr[medal + 1]->setVisible(medal == position);
        m_sprBG[medal + 1]->setVisible(medal == position && !isOwn);
    }
    m_numText->setString(position < medals ? "" : CC_ITOA(position + 1));
    m_sprBG[ownGround]->setVisible(isOwn);
    m_selfheadSpr->setVisible(isOwn);
    m_otherheadSpr->setVisible(!isOwn);
    m_text1->setFittingString(member->name, 22, {170, 0});
    m_text2->setString(CC_CMDITOA(member->donation));
    m_text3->setString(CC_CMDITOA(member->allianceHonor));
    for (const auto& label : {m_text1, m_text2, m_text3}) label->setColor(isOwn ? Color3{250, 224, 143} : Color3{201, 188, 149});
}

void AllianceDonateRankCell::onTap() {
    playTapSound();
    // The own profile is opened from the full player data, not from the few values in this row.
    if (cooperation::isPlayer(m_member->uid)) return allianceScreens::open(RoleInfoView::create(&data()->playerInfo, 1));
    PlayerInfoBtnPopUpView* actions = PlayerInfoBtnPopUpView::createBox();
    if (!actions) return;
    actions->InitBtns(m_member);
    popups()->addPopupView(actions);
}

}
