/*
 * Shows the kingdom's players ranked by one of four scores; the kind chosen at creation selects
 * the request, the title, the score column and the number in each row. The request goes out when
 * the page is entered, and updateInfo later copies the received players into m_rows, from which
 * the list fills its cells. A tap leads to the player's own profile or to a box of actions for
 * another player.
 */
#include "Classes/view/popup/kingdom/rankings/PlayerRankListView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/net/request/kingdom.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/lord/profile/RoleInfoView.h"

namespace game {

namespace {
const ViewEntry<PlayerRankListView> s_entry("PlayerRankListView", [] { return PlayerRankListView::create(PlayerRankListView::Power); });

constexpr float headSide = 74;

struct Board {
    request::Ranking ranking;
    const char *name, *score;
};
// The order must follow PlayerRankListView::Kind, because boardOf uses the kind as an index:
// Buildings is 3, so it takes boards[3 - 1], the castle entry.
constexpr Board boards[] = {{request::Ranking::PlayersByPower, texts::rankedByPower, texts::power},
                            {request::Ranking::PlayersByKills, texts::rankedByKills, texts::killsColumn},
                            {request::Ranking::PlayersByMainBuilding, texts::rankedByCastle, texts::levelPrefix},
                            {request::Ranking::PlayersByLevel, texts::rankedByLevel, texts::levelPrefix}};

// Does not check the range. The kind must lie between Power and Level, which also holds for
// callers of titleOf.
const Board& boardOf(int kind) { return boards[kind - PlayerRankListView::Power]; }

// Buildings and Level both read player.level. The result has 64 bits so that the scores share one
// return type.
std::int64_t scoreOf(const PlayerRankInfo& player, int kind) {
    if (kind == PlayerRankListView::Power) return player.power;
    if (kind == PlayerRankListView::Kills) return player.armyKill;
    return player.level;
}
}

PlayerRankListCell* PlayerRankListCell::create() { return initialised(new PlayerRankListCell); }

bool PlayerRankListCell::init() { return initWithLayout("PlayerRankCell"); }

void PlayerRankListCell::setData(const PlayerRankInfo& player, int index, int kind) {
    m_uid = player.uid;
    m_name = player.name;
    PlayerHead::showIn(m_headNode, headSide, player.pic.empty() ? "guidePlayerIcon" : player.pic, player.uid, player.picVer);
    showPlace(index, m_uid == data()->playerInfo.uid);
    // The alliance name decides whether the player counts as a member; without it the abbreviation
    // is ignored and the second line stays blank.
    const bool isInAlliance = !player.allianceName.empty();
    m_text1->setString(nameWithAlliance(player.name, isInAlliance ? player.abbr : ""));
    m_text2->setString(isInAlliance ? lang(texts::allianceOfPlayer, player.allianceName) : "");
    m_text3->setString(CC_CMDITOAL(scoreOf(player, kind)));
}

void PlayerRankListCell::tapped() {
    if (m_uid == data()->playerInfo.uid) {
        popups()->openPage(RoleInfoView::create(&data()->playerInfo, 1));
    } else if (PlayerInfoBtnPopUpView* actions = PlayerInfoBtnPopUpView::createBox()) {
        // The box needs its name, uid and buttons before it is shown. If createBox returns null,
        // the tap does nothing.
        actions->InitCommonBtns(m_name, m_uid, true);
        popups()->addPopupView(actions);
    }
}

void PlayerRankListCell::bindLayout(LayoutBinder& layout) {
    RankRow::bindLayout(layout);
    BIND_MEMBERS(layout, m_headNode, m_text1, m_text2, m_text3);
}

PlayerRankListView* PlayerRankListView::create(int kind) { return initialised(new PlayerRankListView, kind); }

std::string PlayerRankListView::titleOf(int kind) { return lang(texts::lords) + " " + lang(boardOf(kind).name); }

bool PlayerRankListView::init(int kind) {
    // The range test has to come first: titleOf and boardOf would otherwise read outside the
    // table. A kind of 0 or 5 ends here.
    if (kind < Power || kind > Level || !initBoard("server.rank", titleOf(kind), lang(boardOf(kind).score))) return false;
    m_kind = kind;
    m_list = CellList::addTo<PlayerRankListCell>(
        m_infoList, {620, 117}, [this] { return m_rows.size(); },
        [this](auto* cell, int index) { cell->setData(*m_rows[index], index, m_kind); });
    return true;
}

void PlayerRankListView::getRankData() { request::ranking(boardOf(m_kind).ranking, waiting()); }

void PlayerRankListView::updateInfo() {
    showOwnPlace(lang(texts::yourRank, ""), placeText(data()->selfPlayerRank));
    // No entry is filtered out, so the place in a row is the position in playerRankList plus one.
    m_rows.clear();
    for (const auto& player : data()->playerRankList) m_rows.emplace_back(player.get());
    m_list->reloadInPlace();
}

}
