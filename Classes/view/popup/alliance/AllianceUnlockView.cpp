/*
 * Lists the players and alliances that are blocked, on two tabs, and lets the user unblock them.
 * m_all holds the server's whole list, and getShowData() filters it by the type of the current tab
 * into m_shown, which feeds the table. A tap in a cell sends the request; when it succeeds, the
 * cell posts "refreshDataList" with the uuid, and the view removes that entry in onLifted()
 * without asking for the list again. Any change to m_all or m_type must be followed by
 * getShowData().
 */
#include "Classes/view/popup/alliance/AllianceUnlockView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceShieldInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/AllianceFlagPar.h"
#include "Classes/view/popup/alliance/RankWatch.h"

namespace game {

namespace {
constexpr int listPriority = 1;

const ViewEntry<AllianceUnlockCell> s_row("AllianceUnlockCell", [] {
    return AllianceUnlockCell::create(
        AllianceShieldInfo::create(rowOf({{"type", 2}, {"name", "Grey Pack"}, {"abbr", "GRY"}, {"icon", "Wolf"}})));
});
}

AllianceUnlockView* AllianceUnlockView::create() { return initialised(new AllianceUnlockView); }

bool AllianceUnlockView::init() {
    if (!initWithLayout("AllianceUnlockView")) return false;
    setShowUItype(HudPage);
    stretchToWindow({m_container, m_BgNode});
    m_table = addTable(m_container, this);
    m_table->setTouchPriority(listPriority);
    fitButtonTitle(m_tab1, lang(texts::blockedPlayersTab));
    fitButtonTitle(m_tab2, lang(texts::blockedAlliancesTab));
    // Needs the table from above, because it reloads and scrolls it. It also runs before the
    // request, so the page starts with an empty list and no tip.
    showTab(AllianceShieldInfo::BlockedPlayer);
    RankWatch::closeBelow(this, RANK_OFFICER);
    askServer();
    return true;
}

void AllianceUnlockView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_container, m_BgNode, m_tab1, m_tab2, m_tip);
    layout.selector("onTab1Click", this, &AllianceUnlockView::onTab1Click);
    layout.selector("onTab2Click", this, &AllianceUnlockView::onTab2Click);
}

void AllianceUnlockView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::unblock));
    news()->addObserver(this, &AllianceUnlockView::onLifted, "refreshDataList");
}

void AllianceUnlockView::onTab1Click(Object*, ControlEvent) { showTab(AllianceShieldInfo::BlockedPlayer); }

void AllianceUnlockView::onTab2Click(Object*, ControlEvent) { showTab(AllianceShieldInfo::BlockedAlliance); }

void AllianceUnlockView::showTab(int type) {
    constexpr float chosenHeight = 60, otherHeight = 48;
    m_type = type;
    const Button* chosen = type == AllianceShieldInfo::BlockedPlayer ? m_tab1.get() : m_tab2.get();
    for (Button* tab : {m_tab1.get(), m_tab2.get()}) {
        // The chosen tab is disabled, so it can't be tapped again, and stands out by its height of
        // 60 against 48.
        tab->setEnabled(tab != chosen);
        tab->setPreferredSize({m_tab2->getContentSize().width, tab == chosen ? chosenHeight : otherHeight});
    }
    getShowData();
    // Only a change of tab jumps to the top. Refreshes through getShowData() alone, as after an
    // unblocking, don't.
    m_table->showTop();
}

void AllianceUnlockView::askServer() {
    Outcome outcome(this);
    // Input is blocked only until the first list has arrived; later refreshes leave the page
    // usable.
    if (!m_isListed) outcome.blocking();
    request::blockedOnBoard(outcome.granted(&AllianceUnlockView::onList));
}

void AllianceUnlockView::onList(Object* object) {
    // Set even if the answer holds no list, so the page then shows the tip for an empty list.
    m_isListed = true;
    m_all.clear();
    const auto* answer = dynamic_cast<Dictionary*>(object);
    const Array* list = answer ? answer->arrayForKey("list") : nullptr;
    for (long i = 0; list && list->dictAt(i); ++i) m_all.emplace_back(AllianceShieldInfo::create(list->dictAt(i)));
    getShowData();
}

void AllianceUnlockView::onLifted(Object* object) {
    const auto* uuid = dynamic_cast<String*>(object);
    // If the notification carries no string, or an unknown uuid, nothing matches and m_all stays
    // as it is.
    const auto found =
        std::find_if(m_all.begin(), m_all.end(), [uuid](const auto& each) { return uuid && each->uuid == uuid->stringValue(); });
    if (found != m_all.end()) m_all.erase(found);
    getShowData();
}

void AllianceUnlockView::getShowData() {
    m_shown.clear();
    std::copy_if(m_all.begin(), m_all.end(), std::back_inserter(m_shown), [this](const auto& each) { return each->type == m_type; });
    reloadInPlace(m_table);
    // An empty list means "nobody is blocked" only after the server has answered; before that the
    // tip stays blank.
    m_tip->setString(m_isListed && m_shown.empty()
                         ? lang(m_type == AllianceShieldInfo::BlockedPlayer ? texts::noPlayerIsBlocked : texts::noAllianceIsBlocked)
                         : "");
}

TableViewCell* AllianceUnlockView::tableCellAtIndex(TableView* table, long index) {
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    // The static cast is valid because this method puts only AllianceUnlockCell objects into the
    // table.
    auto* cell = static_cast<AllianceUnlockCell*>(table->dequeueCell());
    if (!cell) return AllianceUnlockCell::create(m_shown[index]);
    cell->setCellData(m_shown[index]);
    return cell;
}

AllianceUnlockCell* AllianceUnlockCell::create(AllianceShieldInfo* entry) { return initialised(new AllianceUnlockCell, entry); }

bool AllianceUnlockCell::init(AllianceShieldInfo* entry) {
    const Node* layout = CCBLoadFile("AllianceUnlockCell", this, this);
    if (!layout) return false;
    // A cocos2d node starts with a size of zero and doesn't grow with its children, so the cell
    // has to take over the size of its layout.
    setContentSize(layout->getContentSize());
    fitButtonTitle(m_unBlockBtn, lang(texts::unblock));
    setCellData(entry);
    return true;
}

void AllianceUnlockCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_picContainer, m_nameText, m_unBlockBtn);
    layout.selector("onUnBlockClick", this, &AllianceUnlockCell::onUnBlockClick);
}

// Runs for new and for reused cells alike, so it has to replace everything that depends on the
// entry. m_entry matters as much as the visible parts, since onUnBlockClick() reads it.
void AllianceUnlockCell::setCellData(AllianceShieldInfo* entry) {
    m_entry = entry;
    m_nameText->setString(nameWithAlliance(entry->name, entry->abbr, " "));
    // A reused cell still carries the flag or portrait of its former entry.
    m_picContainer->removeAllChildren();
    if (entry->type == AllianceShieldInfo::BlockedAlliance) {
        Node* flag = AllianceFlagPar::create(AllianceInfo::flagPicture(entry->icon));
        flag->setScale(0.4f);
        m_picContainer->addChild(flag);
    } else {
        PlayerHead::showIn(m_picContainer, 92, entry->icon, entry->uid, entry->picVer);
    }
}

void AllianceUnlockCell::onUnBlockClick(Object*, ControlEvent) {
    // The lambda copies the uuid because the cell may show another entry by the time the answer
    // arrives; reading m_entry then would remove the wrong row.
    const Outcome lifted = Outcome(this).blocking().granted([uuid = m_entry->uuid] { post("refreshDataList", String::create(uuid)); });
    if (m_entry->type == AllianceShieldInfo::BlockedAlliance)
        request::unblockAllianceOnBoard(m_entry->uuid, lifted);
    else
        request::unblockPlayerOnBoard(m_entry->uuid, lifted);
}

}
