/*
 * Shows which rank holds which right, as a grid of ticks laid over labels from the layout. Rows
 * are the values of RankType, columns the ranks from recruit to leader, and
 * AllianceManager::checkRight() decides on each tick. The labels get their places from the layout
 * but the ticks from the constants here, so both must change together. The grid is drawn once, in
 * init(), so rights that change later don't show until the page is opened again.
 */
#include "Classes/view/popup/alliance/AllianceRankAttrView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/alliance/AllianceManager.h"

namespace game {

namespace {
constexpr int listPriority = 3;
// Indexed by RankType, so the order must match that enum. A new right needs its text at the same
// index: a missing one would leave a null pointer at the end of the array.
constexpr const char* rightTexts[RIGHT_COUNT] = {
    texts::mayNameRanks,       texts::mayChangeFlag,         texts::mayChangeTag,           texts::mayChangeName,
    texts::mayDisbandAlliance, texts::mayTransferLeadership, texts::mayExpelMembers,        texts::mayChangeIntroduction,
    texts::mayOpenRecruiting,  texts::mayInvitePlayers,      texts::announcement,           texts::mayChangeLanguage,
    texts::mayStockShop,       texts::mayLeadResearch,       texts::mayStartAllianceEvents, texts::mayManageBoard,
    texts::mayDemoteMembers,   texts::mayPromoteMembers,     texts::mayLeaveAlliance,       texts::rankPermissions,
    texts::mayExchangeHelp,    texts::maySendResources,      texts::mayManageMembers,       texts::mailToAll};
/// X positions of the columns for ranks 1 to 5.
constexpr float columns[] = {595, 527, 459, 393, 323};
// Row 0 lies at 695.9 and each further right 34.9 lower, so right 2 is at 695.9 - 69.8 = 626.1.
constexpr float firstRow = 695.9f, rowHeight = 34.9f, tickSize = 28;

const ViewEntry<AllianceRankAttrView> s_entry("AllianceRankAttrView", [] { return AllianceRankAttrView::create(); });
}

AllianceRankAttrView* AllianceRankAttrView::create() { return initialised(new AllianceRankAttrView); }

bool AllianceRankAttrView::init() {
    if (!initWithLayout("AllianceRankAttrView")) return false;
    stretchToWindow({m_scrollNode});
    // Follows the stretching, since whether the table has to scroll depends on the final height of
    // m_scrollNode.
    scrollIfTaller(m_scrollNode, m_rankNode)->setTouchPriority(listPriority);
    m_tip->setString(lang(texts::whomYouCanPromote) + "\n" + lang(texts::whenToReplaceLeader));
    for (int right = 0; right < RIGHT_COUNT; ++right) m_rights[right]->setFittingString(lang(rightTexts[right]), 19, {265, 0});
    addTicks();
    return true;
}

void AllianceRankAttrView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_listContainer, m_rankNode, m_scrollNode, m_tip);
    layout.members("m_txt", m_rights);
}

void AllianceRankAttrView::addTicks() {
    for (int right = 0; right < RIGHT_COUNT; ++right)
        for (int rank = RANK_RECRUIT; rank <= RANK_LEADER; ++rank) {
            if (!alliances()->checkRight(static_cast<RankType>(right), rank)) continue;
            Sprite* tick = CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite("icon_complete.png"), tickSize);
            // Ranks count from 1 and the array from 0: rank 1 is placed at x 595, rank 5 at 323,
            // so the leader's column is the leftmost.
            tick->setPosition(columns[rank - 1], firstRow - rowHeight * static_cast<float>(right));
            m_listContainer->addChild(tick);
        }
}

void AllianceRankAttrView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::rankPermissions));
}

void AllianceRankAttrView::onExit() {
    post("msg_alert_alliance_view_close");
    PopupBaseView::onExit();
}

}
