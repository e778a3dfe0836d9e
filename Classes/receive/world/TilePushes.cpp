/*
 * Keeps the stored tiles and players in step with notifications about moved cities, changed tile
 * contents, protection and relics. Handlers look up a tile in the world controller, change it or
 * the record of its owner, and then have the map view redraw it. Player records are shared by
 * name, so protection and alliance relations live there and not on the tile. Notifications that
 * carry no tile data make the map request its tiles again.
 */
#include "Classes/receive/world/TilePushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/model/effects.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"

namespace game {

namespace {
const PushEntry s_entries[] = {
    {"push.world.mv", &WorldTeleportPush::handleResponse},
    {"push.world.get", &WorldProtectUpdatePush::handleResponse},
    {"push.world.resource.prt", &WorldResourceProtectUpdatePush::handleResponse},
    {"push.world.relic.reset.time", &WorldRelicUpdatePush::handleResponse},
    {"push.world.relic.finish", &WorldRelicFinishPush::handleResponse},
    {"world.refresh", &WorldRefreshPush::handleResponse},
    {"push.world.al.flush", &WorldAllianceRefreshPush::handleResponse},
};

// Looks up the record under the name on the tile. The result is null when the tile has no owner or
// the owner has no record yet, so callers must check it.
PlayerTileInfo* ownerOf(const WorldCityInfo& tile) {
    const auto found = world()->players.find(tile.owner);
    return found == world()->players.end() ? nullptr : &found->second;
}

/// Resets the wall to full defence without fire, after the player's city has moved.
void settleOwnCity(int index) {
    GlobalData* model = data();
    model->cityDefValue = fullWallDefence();
    model->cityFireTime = model->cityInfoTime = model->lastCityDefTime = 0;
    // 0 stands for a city inside the relic rectangle and 2 for one outside it.
    model->relicState = WorldController::isInRelicRect(WorldController::getPointByIndex(static_cast<unsigned>(index))) ? 0 : 2;
    post("msg_show_city_fire");
}

/// Updates which cities belong to allies, because the player may have joined or left an alliance. `allianceId` is the one on the player's
/// own tile.
void redoRelations(WorldMapView* view, const std::string& allianceId) {
    // Both an empty id and "0" mean no alliance. Without this test, players without an alliance
    // could match each other's empty ids and count as allies.
    const bool isMember = !allianceId.empty() && allianceId != "0";
    bool hasChanged = false;
    for (auto& [name, player] : world()->players) {
        if (player.relation == PlayerTileInfo::Self) continue;
        const bool isAlly = isMember && player.allianceId == data()->playerInfo.getAllianceId();
        const int relation = isAlly ? PlayerTileInfo::Ally : PlayerTileInfo::Stranger;
        // Stores the new relation and compares the old one in a single step, so only cities whose
        // relation differs are redrawn.
        if (std::exchange(player.relation, relation) == relation) continue;
        hasChanged = true;
        // The relation is saved even if the city's tile is not stored; only the redraw needs the
        // tile.
        if (WorldCityInfo* city = world()->findTile(ways::frontTileOf(player.cityIndex))) view->onCreateCity(*city);
    }
    if (hasChanged) post("worldMapRefresh");
    // The throne shows its king's alliance, but its own tile is not in this notification.
    const WorldCityInfo* throne = world()->findTile(ways::frontTileOf(WorldController::throneIndex));
    if (throne && throne->owner == data()->playerInfo.name) view->askForTilesSoon();
}

void updateCity(WorldMapView* view, WorldCityInfo& city, const Dictionary* row) {
    const PlayerTileInfo* owner = ownerOf(city);
    if (!owner) return;
    // Decided before setInfo() gets the new row, so it refers to the owner the tile had until now.
    const bool isOwn = city.owner == data()->playerInfo.name;
    city.setInfo(row);
    if (isOwn) {
        const auto shield = data()->statusList.find(effects::PeaceShield);
        // When the player's protection has ended, the shield in the status list must end too, or
        // the two would disagree.
        if (shield != data()->statusList.end() && owner->protectEnd == 0) shield->second.endTime = 0;
        redoRelations(view, owner->allianceId);
    }
    const NewBaseTileInfo* ring = view->getTilePopup();
    // Closes the menu if it belongs to this city, since it was opened for the old contents.
    if (ring && ring->tile().mainIndex() == city.mainIndex()) {
        view->removeTouchEffectFrom(city.mainIndex());
        view->removeWorldPopup(-1);
    }
    view->onCreateCity(city);
}

void askForTilesAgain() {
    if (WorldMapView* view = WorldMapView::instance()) view->getMap()->updateDynamicMap(DynamicTiledMap::lastCentre);
}
}

void WorldTeleportPush::handleResponse(Dictionary* push) {
    constexpr int arrival = 1;
    const Dictionary* params = paramsOf(push);
    if (!params || !params->has("i") || !params->has("t") || !params->has("o")) return;
    const std::string name = params->stringForKey("o");
    const int index = params->intForKey("i"), kind = params->intForKey("t");
    const PlayerInfo& self = data()->playerInfo;
    // A notification without "server" is taken to be about the player's home kingdom.
    const int kingdom = params->has("server") ? params->intForKey("server") : self.serverId;
    // With home kingdom 5 and kingdom 7 on view, a move in 5 counts only if it is the player's own
    // city; moves of others there are dropped below, and moves in 7 count for everyone.
    const bool isOnView = kingdom == self.currentServerId, isOwnCity = kingdom == self.serverId && name == self.name;
    // The cast turns a negative index into a huge one: -1 becomes 4294967295.
    if (!WorldController::isIndex(static_cast<unsigned>(index)) || (!isOnView && !isOwnCity)) return;
    if (kind == arrival) {
        // Creates the record if this player was not known before.
        PlayerTileInfo& player = world()->players[name];
        player.cityIndex = index;
        player.protectEnd = params->intForKey("time");
        player.fireEnd = 0;
        player.level = params->intForKey("l");
        player.relation = WorldController::relationTo(name, params->stringForKey("allianceId"));
        if (isOwnCity) settleOwnCity(index);
    }
    // The own city can move in a kingdom that is not on view. The data above is then updated, but
    // the map must not show the move.
    if (WorldMapView* view = isOnView ? WorldMapView::instance() : nullptr) view->doTeleport(kind, index, name);
}

void WorldProtectUpdatePush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    WorldMapView* view = WorldMapView::instance();
    if (!params || !params->has("i") || !view) return;
    const int index = params->intForKey("i"), type = params->intForKey("t");
    // Cities and the throne are stored under their front tile, so the index sent has to be
    // converted for them; other types use it directly.
    const bool isLarge = type == CityTile || type == ThroneSeatTile;
    WorldCityInfo* tile = world()->findTile(isLarge ? ways::frontTileOf(index) : index);
    if (!tile) {
        // The player's own city is far from the view, but its alliance also decides about the cities that are in view.
        if (type == CityTile && params->stringForKey("o") == data()->playerInfo.name) redoRelations(view, params->stringForKey("ai"));
        return;
    }
    // Cities take their own path because a change to the player's city can alter the relations to
    // all other players.
    if (type == CityTile) return updateCity(view, *tile, params);
    if (type == OriginTile) tile->vacate();
    if (type == ResourceFieldTile || type == ThroneSeatTile || type == CampTile) {
        // Clear the owner first: a row without an owner would leave the previous owner's name.
        tile->owner.clear();
        tile->setInfo(params);
    }
    // Resource fields get their new data without a redraw from here.
    if (type != ResourceFieldTile) view->onCreateCity(*tile);
    if (type == ThroneSeatTile) post("worldMapRefresh");
}

void WorldResourceProtectUpdatePush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    WorldCityInfo* tile = params ? world()->findTile(params->intForKey("i")) : nullptr;
    PlayerTileInfo* owner = tile ? ownerOf(*tile) : nullptr;
    if (!owner) return;
    // The time belongs to the owner's record, so it holds for other tiles of the same player as
    // well.
    owner->resourceProtectEnd = params->intForKey("pt_resource");
    if (WorldMapView* view = WorldMapView::instance()) view->onCreateCity(*tile);
}

void WorldRelicUpdatePush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    if (WorldCityInfo* tile = params ? world()->findTile(params->intForKey("id")) : nullptr)
        tile->battleInfo.resetTime = params->intForKey("rt");
}

void WorldRelicFinishPush::handleResponse(Dictionary*) { askForTilesAgain(); }

void WorldRefreshPush::handleResponse(Dictionary*) { askForTilesAgain(); }

void WorldAllianceRefreshPush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    WorldMapView* view = WorldMapView::instance();
    if (!params || !view) return;
    // With a "pointId" the map loads the tiles around that point; without one it reloads around
    // its last centre. The event below is posted in both cases.
    if (params->has("pointId")) {
        const Point point = WorldController::getPointByIndex(static_cast<unsigned>(params->intForKey("pointId")));
        view->getMap()->updateDynamicMap(DynamicTiledMap::getTilePointByNewViewPoint(point));
    } else {
        askForTilesAgain();
    }
    post("worldAllianceRefresh");
}

}
