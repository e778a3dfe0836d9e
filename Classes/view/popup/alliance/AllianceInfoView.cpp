/*
 * Builds a page with two faces: the normal one with feature rows, icons and the newest log entry,
 * and the full event log that showLog() swaps in. Log entries travel from the server through
 * callMore() and getCallData() into the events of AllianceManager. From there listEvents() copies
 * them to m_events, sorts them and redraws both the table and the headline entry. The table reads
 * only m_events, so a change to the manager's events becomes visible here only after another
 * listEvents().
 */
#include "Classes/view/popup/alliance/AllianceInfoView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/PullToLoad.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/alliance/AllianceEventInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/AllianceFunView.h"
#include "Classes/view/popup/alliance/AllianceInfoCells.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"

namespace game {

namespace {
constexpr std::size_t leastForPaging = 5, mostEvents = 99;
}

AllianceInfoView* AllianceInfoView::create(AllianceInfo* alliance) { return initialised(new AllianceInfoView, alliance); }

bool AllianceInfoView::init(AllianceInfo* alliance) {
    // A null alliance ends the creation here, because the methods below dereference m_alliance
    // without checking it.
    if (!alliance || !initWithLayout("NewAllianceInfoView02")) return false;
    m_alliance = alliance;
    // Must come before addLists(), which reads the content size of m_funList to build the row
    // panel.
    stretchToWindow({m_funList, m_eventNode}, {m_bottomNode, m_btnArrow});
    setTexts();
    addLists();
    makeIconsTappable();
    changeAllicaneIcon();
    showLog(false);
    allianceScreens::fetchOwnMails();
    PageRefresh::addTo(this, {"msg_alliance_help_num_change", "msg_change_alliance_military_num", "NeedSendGetAllianceInfo"});
    return true;
}

void AllianceInfoView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_allianceIcon, m_EditNode, m_announceNode, m_funList, m_eventNode, m_btnArrow, m_bottomNode, m_mailSpr,
                 m_inviteSpr, m_memberSpr, m_managerSpr, m_nameTxt, m_leaderTxt, m_powerTxt, m_membersTxt, m_language, m_mailTxt,
                 m_inviteTxt, m_memberTxt, m_managerTxt);
    layout.selector("onArrowBtnClick", this, &AllianceInfoView::onArrowBtnClick);
}

void AllianceInfoView::setTexts() {
    allianceScreens::showName(m_nameTxt, *m_alliance);
    m_leaderTxt->setString(lang(texts::leaderOfAlliance, m_alliance->leaderName));
    m_membersTxt->setString(lang(texts::membersOfMaximum, CC_ITOA(m_alliance->curMember), CC_ITOA(m_alliance->getSelfAllianceNum())));
    m_powerTxt->setString(lang(texts::powerOfAlliance, CC_CMDITOAL(m_alliance->fightpower)));
    m_language->setString(allianceScreens::languageOf(*m_alliance));
    m_inviteTxt->setString(lang(texts::inviteToAlliance));
    m_mailTxt->setString(lang(texts::mailToAll));
    m_memberTxt->setString(lang(texts::allianceMembers));
    m_managerTxt->setString(lang(texts::manageAlliance));
}

void AllianceInfoView::addLists() {
    using Cell = AllianceFunCell;
    std::vector<Node*> rows;
    for (const Cell::Feature feature : {Cell::Wars, Cell::Shop, Cell::Help, Cell::Board}) rows.push_back(Cell::create(feature, m_alliance));
    RowList* panel = RowList::create(m_funList->getContentSize());
    panel->setRows(rows);
    m_funList->addChild(panel);

    m_log = addTable(m_eventNode, this);
    // Needs the table from the line before. Pulling asks for more through callMore(), which itself
    // decides whether a request goes out.
    m_pull = PullToLoad::create(m_log, [this] { callMore(); });
    addChild(m_pull);
}

void AllianceInfoView::makeIconsTappable() {
    // Nothing is edited through m_EditNode: a tap on it swaps in the full log, and
    // onArrowBtnClick() leads back.
    TapArea::addTo(m_EditNode, [this] { showLog(true); });
    TapArea::addTo(m_mailSpr, &allianceScreens::openMail);
    TapArea::addTo(m_inviteSpr, [] { allianceScreens::open(AllianceInviteView::create(0, 0, "", "")); });
    TapArea::addTo(m_memberSpr, [this] { allianceScreens::openMembers(m_alliance->uid); });
    TapArea::addTo(m_managerSpr, [] { allianceScreens::open(AllianceFunView::create()); });
}

void AllianceInfoView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(allianceScreens::titleOf(*m_alliance));
    news()->addObserver(this, &AllianceInfoView::changeAllicaneIcon, "msg_change_alliance_icon");
    news()->addObserver(this, &AllianceInfoView::updateAnnounce, "msg_change_alliance_announce");
    news()->addObserver(this, &AllianceInfoView::updateAllianceEvent, "msg_add_alliance_event");
    // Shows the entries that AllianceManager already holds, so that the page has content before
    // the server's answer arrives.
    listEvents();
    askServer();
}

// The two groups are exact opposites, so a node that belongs to one face must be listed in one of
// them, or it stays visible on both.
void AllianceInfoView::showLog(bool isShown) {
    for (Node* node : {m_eventNode.get(), m_btnArrow.get()}) node->setVisible(isShown);
    for (Node* node : {m_EditNode.get(), m_funList.get(), m_bottomNode.get()}) node->setVisible(!isShown);
}

void AllianceInfoView::onArrowBtnClick(Object*, ControlEvent) { showLog(false); }

// The alliance's log

void AllianceInfoView::askServer() {
    request::allianceState();
    // Only the first part of the log is fetched from here. Once m_total is known, further parts
    // are requested by pulling the table.
    if (m_total < 0) callMore();
}

// Example: with a total of 12, twelve entries in m_events are eleven from the log plus the
// announcement, so another request goes out; thirteen entries stop it. While m_total is -1, only a
// pending request holds this back.
void AllianceInfoView::callMore() {
    // `m_events` also contains the announcement, which the server's total does not count. So the log is complete only when `m_events` has
    // more entries than the total.
    if (m_isAsking || (m_total >= 0 && static_cast<int>(m_events.size()) > m_total)) return;
    // Nothing else in this class sets m_isAsking, so the check above relies on the Outcome to
    // raise it while the request is running.
    request::allianceEvents(Outcome(this).raising(m_isAsking).blocking(m_EditNode).granted(&AllianceInfoView::getCallData));
}

void AllianceInfoView::getCallData(Object* object) {
    const auto* log = dynamic_cast<Dictionary*>(object);
    // An answer of another type leaves m_total as it was. If it is still -1, the next askServer()
    // asks for the log again.
    if (!log) return;
    m_total = log->intForKey("eventNum");
    const Array* rows = log->arrayForKey("event");
    // A missing "event" array adds nothing, and the loop ends at the first index without a
    // dictionary. The entries go to the manager, not to m_events, hence the listEvents()
    // afterwards.
    for (long i = 0; rows && rows->dictAt(i); ++i) alliances()->addEvent(rows->dictAt(i));
    listEvents();
}

void AllianceInfoView::listEvents() {
    AllianceManager* manager = alliances();
    // m_events.front() below needs at least one entry, and the announcement provides it even when
    // the log is empty.
    if (!manager->events.count(AllianceManager::announcementKey)) manager->addAnnounceEvent();
    m_events.clear();
    for (const auto& [key, event] : manager->events) m_events.emplace_back(event.get());
    // The manager's container is ordered by key, not by time. newerThan() and the headline depend
    // on the newest entry being first; the stable sort keeps entries of equal time in the
    // container's order, so they don't swap places between refreshes.
    std::stable_sort(m_events.begin(), m_events.end(), [](const auto& a, const auto& b) { return a->time > b->time; });
    // Pulling is offered for 5 to 99 entries: 4 or 100 switch it off.
    m_pull->setHasMore(m_events.size() >= leastForPaging && m_events.size() <= mostEvents);
    // The rows are looked up in m_events by index, so the table must be reloaded whenever that
    // vector has been rebuilt.
    reloadInPlace(m_log);

    AllianceEventCell* newest = AllianceEventCell::create();
    newest->setData(m_events.front(), nullptr, true);
    // listEvents() runs many times in the life of the page; without this, the headline cells would
    // pile up on each other.
    m_announceNode->removeAllChildren();
    m_announceNode->addChild(newest);
}

long AllianceInfoView::numberOfCellsInTableView(TableView*) { return static_cast<long>(m_events.size()); }

Size AllianceInfoView::tableCellSizeForIndex(TableView* table, long index) {
    // The height depends on the next newer entry as well. tableCellAtIndex() passes the same pair
    // to setData(), and both must stay in step or the rows no longer fit their content.
    return {table->getViewSize().width, AllianceEventCell::heightOf(m_events[index], newerThan(index))};
}

TableViewCell* AllianceInfoView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = dynamic_cast<AllianceEventCell*>(table->dequeueCell());
    // Reached when the table has no cell to reuse, since the cast of a null pointer gives null.
    if (!cell) cell = AllianceEventCell::create();
    cell->setData(m_events[index], newerThan(index));
    return cell;
}

// Updates after changes of the alliance

void AllianceInfoView::changeAllicaneIcon(Object*) { AllianceFlagPar::addTo(m_allianceIcon, m_alliance->getAllianceIcon())->setScale(1); }

void AllianceInfoView::updateAnnounce(Object*) {
    allianceScreens::publishAnnouncement();
    listEvents();
}

// Unlike updateAnnounce(), this also turns the page to the full log, whichever face was visible.
void AllianceInfoView::updateAllianceEvent(Object*) {
    listEvents();
    showLog(true);
}

}
