/*
 * Shows the other members of the player's alliance in a table, where a button in each row opens
 * the resource trade with that member. init builds the page and calls askServer; the answer leads
 * to updateInfo, which rebuilds m_rows from the shared member list and reloads the table. The
 * table then calls tableCellAtIndex, which creates a row or refills a used one. A player without
 * an alliance sees a tip and a button to find one instead, and no request is sent.
 */
#include "Classes/view/popup/alliance/members/AllianceMarketView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/command/alliance/MembershipCommands.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/cooperation/AllianceResourceTradeView.h"

namespace game {

namespace {
constexpr int listPriority = 3;
}

AllianceMarketView* AllianceMarketView::create() { return initialised(new AllianceMarketView); }

bool AllianceMarketView::init() {
    // The layout comes first, because loading it binds the nodes that the rest of init uses.
    if (!initWithLayout("AllianceMarket")) return false;
    stretchToWindow({m_infoList});
    m_table = addTable(m_infoList, this);
    m_table->setTouchPriority(listPriority);
    m_noAllianceTip->setString(lang(texts::needsAnAlliance));
    fitButtonTitle(m_btnJoin, lang(texts::findAlliance));
    m_noAllianeNode->setVisible(!data()->playerInfo.isInAlliance());
    askServer();
    return true;
}

void AllianceMarketView::askServer() {
    if (!data()->playerInfo.isInAlliance()) return;
    (new GetAllianceRankCommand(data()->playerInfo.getAllianceId()))
        ->sendAndRelease(Outcome(this).spinnerOver(m_infoList).granted(&AllianceMarketView::updateInfo));
}

void AllianceMarketView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_noAllianeNode, m_infoTxt, m_noAllianceTip, m_btnJoin);
    layout.selector("openJoinAlliance", this, &AllianceMarketView::openJoinAlliance);
}

void AllianceMarketView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::helpAnAlly));
}

void AllianceMarketView::openJoinAlliance(Object*, ControlEvent) { allianceScreens::openBrowser(); }

// Rebuilds the rows from the lowest rank to the leader by going through all members once for each
// rank. Members whose rank lies outside that range, and the player, are left out.
void AllianceMarketView::updateInfo(Object*) {
    m_rows.clear();
    for (int rank = RANK_RECRUIT; rank <= RANK_LEADER; ++rank)
        for (const auto& [uid, member] : alliances()->members)
            if (member->rank == rank && uid != data()->playerInfo.uid) m_rows.emplace_back(member.get());
    reloadInPlace(m_table);
    m_infoTxt->setString(m_rows.empty() ? lang(texts::nobodyElseHere) : "");
}

TableViewCell* AllianceMarketView::tableCellAtIndex(TableView* table, long index) {
    // An index past the end of m_rows gives no cell instead of reading outside the vector.
    if (index >= numberOfCellsInTableView(table)) return nullptr;
    auto* cell = static_cast<AllianceMarketCell*>(table->dequeueCell());
    if (!cell) return AllianceMarketCell::create(m_rows[index]);
    // A used cell still shows its former member, so all that depends on the member has to be set
    // again in setData.
    cell->setData(m_rows[index]);
    return cell;
}

AllianceMarketCell* AllianceMarketCell::create(PlayerInfo* member) { return initialised(new AllianceMarketCell, member); }

bool AllianceMarketCell::init(PlayerInfo* member) {
    const Node* layout = CCBLoadFile("AllianceMarketCell", this, this);
    if (!layout) return false;
    setContentSize(layout->getContentSize());
    fitButtonTitle(m_btnHelp, lang(texts::sendAid));
    setData(member);
    return true;
}

void AllianceMarketCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_head, m_nameTxt, m_powerTxt, m_btnHelp);
    layout.selector("onBtnHelpClick", this, &AllianceMarketCell::onBtnHelpClick);
}

void AllianceMarketCell::setData(PlayerInfo* member) {
    // The button reads m_member when it is pressed, so this has to change together with the
    // visible texts, or aid would go to the row's former member.
    m_member = member;
    PlayerHead::showIn(m_head, 85, member->pic);
    m_nameTxt->setString(member->name);
    m_powerTxt->setString(lang(texts::powerOfPlayer, CC_CMDITOA(largeNumber(member->power))));
}

void AllianceMarketCell::onBtnHelpClick(Object*, ControlEvent) { allianceScreens::open(AllianceResourceTradeView::create(m_member)); }

}
