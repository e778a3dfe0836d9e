/*
 * Holds what the leaderboards share: the layout, the column captions, the player's own place, and
 * the cycle of request and refresh. A derived init calls initBoard and then creates m_list inside
 * m_infoList; waiting and refreashData use m_list without a null check. After that, onEnter sends
 * the request, and the arrival notification leads through refreashData to the derived updateInfo.
 */
#include "Classes/view/popup/kingdom/rankings/RankListView.h"

#include <algorithm>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/guiExt/emptyNote.h"
#include "Classes/view/popup/TipsView.h"

namespace game {

void RankListView::onEnter() {
    LayoutPopup::onEnter();
    // Observing starts before getRankData, so an answer cannot be announced before the page
    // listens for it. m_arrival and m_title come from initBoard.
    news()->addObserver(this, &RankListView::refreashData, m_arrival);
    showTitle(m_title, HudRanking);
    getRankData();
}

bool RankListView::initBoard(const std::string& arrival, const std::string& title, const std::string& scoreCaption) {
    if (!initWithLayout("AllianceRankNew")) return false;
    m_arrival = arrival;
    m_title = title;
    setModelLayerOpacity(255);
    stretchToWindow({m_infoList});
    m_textTitle1->setString(lang(texts::nameColumn));
    m_textTitle2->setString(scoreCaption);
    showOwnPlace(lang(texts::yourRank, ""), "");
    // Reload the leaderboard after these notifications. They are posted when the player's power may have changed, when a battle report
    // arrives, and when the player's alliance changes.
    PageRefresh::addTo(this, {"msg_collect_soldier_add_power", "mailListChange", "NeedSendGetAllianceInfo"});
    return true;
}

void RankListView::showOwnPlace(const std::string& caption, const std::string& place) {
    m_rankTitle->setString(caption);
    m_rankText->setString(place);
}

void RankListView::centreCaption() {
    m_rankTitle->setAnchorPoint(0.5f, 0.5f);
    m_rankTitle->setPositionX(0);
}

void RankListView::offerTip() { m_tipBtn->setVisible(true); }

// On the first load the list is empty and input is blocked; a later reload leaves the old rows
// usable.
Outcome RankListView::waiting() const { return m_list->numberOfCellsInTableView(nullptr) ? Outcome() : Outcome().blocking(); }

void RankListView::refreashData(Object*) {
    updateInfo();
    // Counts the rows after updateInfo has rebuilt them. An empty text stands for a list that has
    // rows.
    showEmptyNote(m_infoList, m_list->numberOfCellsInTableView(nullptr) ? "" : lang("client.nobodyRanked"));
}

void RankListView::onTipBtnClick(Object*, ControlEvent) {
    popups()->addPopupView(TipsView::create(lang(texts::alliancesRankedByTotal), TextAlign::Center));
}

void RankListView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_rankTitle, m_rankText, m_textTitle1, m_textTitle2, m_infoList, m_tipBtn);
    layout.selector("onTipBtnClick", this, &RankListView::onTipBtnClick);
}

}
