/*
 * Shows the player's favourite tiles as a table with tabs, and lets the player visit, edit or
 * delete each one. world()->favorites is the shared store; generateData copies the matching
 * entries into m_rows, sorted, and the table builds its cells from these copies. Changes go to the
 * server or the map first. Notifications then bring the list back to updateList, which is the one
 * place that refreshes tab, rows and empty text.
 */
#include "Classes/view/popup/world/favorites/FavoriteList.h"

#include <algorithm>

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/WorldRecords.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/troops/troopScreens.h"
#include "Classes/view/popup/world/favorites/AddFavorite.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float tapTolerance = 10;
// Indexed both by tab number and by favourite type, so the order must follow FavoriteType, with
// entry 0 for the tab that shows everything.
constexpr const char* tabTexts[] = {texts::showAll, texts::specialFavourites, texts::friendsFavourites, texts::enemiesFavourites};

// When opened through this entry, the list first gets one sample favourite of each type, placed 4
// * type tiles from the player's city along x. The sample of type FavoriteEnemy alone is marked as
// new.
const WorldViewEntry<FavoriteList> s_entry("FavoriteList", [] {
    for (const int type : {FavoriteSpecial, FavoriteFriend, FavoriteEnemy}) {
        const Point point = world()->cityPoint + Point(4 * type, 0);
        world()->favorites[WorldController::getFavoriteKey(WorldController::getIndexByPoint(point), player().serverId)] = {
            point, lang(tabTexts[type]), type, player().serverId, type, type == FavoriteEnemy};
    }
    return FavoriteList::create();
});

// A type other than friend or enemy gets the third picture, so the result is never null.
const char* pictureOf(int type) {
    return type == FavoriteFriend  ? "world_shoucang_friend.png"
           : type == FavoriteEnemy ? "world_shoucang_attack.png"
                                   : "world_shoucang_zuiai.png";
}
}

// The row for one favourite

bool FavoriteListCell::init(const FavoriteTile& favorite) {
    const Node* root = CCBLoadFile("FavoriteCellNew", this, this);
    if (!root) return false;
    m_favorite = favorite;
    setContentSize(root->getContentSize());
    m_position->setString(
        lang(texts::kingdomAndCoordinates, CC_ITOA(favorite.serverId), CC_ITOA(favorite.point.x), CC_ITOA(favorite.point.y)));
    m_name->setString(favorite.name);
    showPictureIn(m_icon, pictureOf(favorite.type), 72);
    m_newMark->setVisible(favorite.isNew);
    TapArea::addTo(
        m_touchNode, [this] { onGotoFavoriteTile(); }, tapTolerance, 1, false);
    return true;
}

void FavoriteListCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_icon, m_newMark, m_position, m_name);
    layout.selector("onEditClick", this, &FavoriteListCell::onEditClick);
    layout.selector("onDeleteClick", this, &FavoriteListCell::onDeleteClick);
}

int FavoriteListCell::index() const { return WorldController::getIndexByPoint(m_favorite.point); }

void FavoriteListCell::onGotoFavoriteTile() {
    // Closing the popups can release this cell while its method still runs. The reference keeps
    // m_favorite valid for the lines below.
    const Ref<FavoriteListCell> alive(this);
    FavoriteList::closeThis();
    world()->pendingTargetTile = index();
    if (WorldMapView* map = WorldMapView::instance()) map->gotoTilePoint(m_favorite.point, m_favorite.serverId, false);
}

void FavoriteListCell::onEditClick(Object*, ControlEvent) {
    showOnMap(AddFavorite::create(index(), m_favorite.name, m_favorite.type, true, m_favorite.serverId));
}

void FavoriteListCell::onDeleteClick(Object*, ControlEvent) {
    // Calculate the favourite's key now, because the server's reply may not name the kingdom.
    const auto removed = [key = WorldController::getFavoriteKey(index(), m_favorite.serverId)] {
        // Nothing is posted if the key has already gone. Otherwise the notification makes an open
        // FavoriteList drop the row.
        if (world()->favorites.erase(key)) post("WorldFavoDelSuccess");
    };
    // The callback holds copies of the key, kingdom and tile instead of the cell, because the
    // table may discard the cell before the player answers or the server replies.
    YesNoDialog::show(lang(texts::askToRemoveFavourite), [=, kingdom = m_favorite.serverId, tile = index()] {
        request::removeFavourite(kingdom, tile, Outcome().granted(removed));
    });
}

// The list of favourites

bool FavoriteList::init() {
    if (!initWithLayout("FavoriteListNew")) return false;
    stretchToWindow({m_subNode});
    // tabTexts has four entries, so the layout must not supply more tabs than that.
    for (std::size_t i = 0; i < m_tabs.size(); ++i) fitButtonTitle(m_tabs[i], lang(tabTexts[i]));
    m_noFavoTxt->setString(lang(texts::noFavouritesHere));
    m_table = addTable(m_subNode, this);
    return true;
}

void FavoriteList::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_subNode, m_noFavoTxt);
    layout.members("m_tab", m_tabs);
    layout.selector("onClickButtonTab", this, &FavoriteList::onClickButtonTab);
}

void FavoriteList::onEnter() {
    PopupBaseView::onEnter();
    showTitle(lang(texts::favourites), HudPlainPage);
    news()->addObserver(this, &FavoriteList::updateList, "world_favo_add");
    news()->addObserver(this, &FavoriteList::updateList, "WorldFavoDelSuccess");
    // Show what is already known at once. If the favourites have not been loaded yet, the reply to
    // askServer calls updateList again.
    updateList();
    askServer();
}

void FavoriteList::askServer() {
    if (!world()->areFavoritesKnown) request::favourites(Outcome(this).spinnerOver(m_subNode).granted(&FavoriteList::updateList));
}

void FavoriteList::onExit() {
    // The marks are cleared in the shared store, not in m_rows, so a favourite counts as new until
    // the page leaves the scene.
    for (auto& [key, favorite] : world()->favorites) favorite.isNew = false;
    PopupBaseView::onExit();
}

void FavoriteList::closeThis() { popups()->removeAllPopupView(); }

void FavoriteList::generateData() {
    m_rows.clear();
    // Tab 0 takes each favourite; another tab takes those whose type equals its number.
    for (const auto& [key, favorite] : world()->favorites)
        if (!m_tab || favorite.type == m_tab) m_rows.push_back(favorite);
    const auto rank = [](const FavoriteTile& tile) {
        // Pairs compare by group first: new tiles (2), then tiles in the current kingdom (1), then
        // the rest (0). Within a group the later createTime wins. A new tile with time 10 gives
        // (2, 10) and so precedes an older one in this kingdom with (1, 99).
        return std::pair(tile.isNew ? 2 : tile.serverId == player().currentServerId ? 1 : 0, tile.createTime);
    };
    // The comparison uses > for descending order. Tiles of equal rank keep the order of the store,
    // so they do not swap places between updates.
    std::stable_sort(m_rows.begin(), m_rows.end(), [&](const FavoriteTile& a, const FavoriteTile& b) { return rank(a) > rank(b); });
}

void FavoriteList::updateList(Object*) {
    selectTab(m_tabs, m_tab);
    generateData();
    reloadInPlace(m_table);
    // The text waits until the favourites are known. Before the reply, an empty list does not mean
    // that there are none.
    m_noFavoTxt->setVisible(m_rows.empty() && world()->areFavoritesKnown);
}

void FavoriteList::onClickButtonTab(Object* sender, ControlEvent) {
    // The tag of each tab button must be its tab number, because it is compared with the favourite
    // types.
    m_tab = static_cast<Node*>(sender)->getTag();
    updateList();
    // The old scroll position belongs to the rows of the previous tab, so start at the top.
    m_table->showTop();
}

TableViewCell* FavoriteList::tableCellAtIndex(TableView* table, long index) {
    // Discard one of the table's unused cells, or they would pile up: this list always creates new ones.
    table->dequeueCell();
    return index < numberOfCellsInTableView(table) ? FavoriteListCell::create(m_rows[index]) : nullptr;
}

}
