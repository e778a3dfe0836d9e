/*
 * Finds and creates map tiles, decides whose they are, and keeps favourites, kingdoms and
 * exploration results. Tiles are stored by index: findTile just looks, while tileAt adds a missing
 * one. Favourites are stored and looked up by the same key, made of tile index and server, so both
 * sides must build it with getFavoriteKey. A new list of kingdoms replaces the old one as a whole,
 * and layOut then gives each its place and picture.
 */
#include <cmath>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/MonsterSearchResultInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"

// Tiles and their owners, favourites, kingdoms, and exploration results.

namespace game {

namespace {
// For a member of an alliance, the alliance id alone decides and the owner is ignored. The owner's
// id counts just for a player without an alliance.
bool isOurs(const std::string& allianceId, const std::string& ownerId) {
    const PlayerInfo& player = data()->playerInfo;
    return player.isInAlliance() ? player.getAllianceId() == allianceId : player.uid == ownerId;
}

/// Arranges the islands of the kingdoms in a square spiral that starts beside the middle of the map.
void layOut(std::vector<ServerListInfo>& kingdoms) {
    constexpr int pictures = 6;
    constexpr std::pair<int, int> steps[] = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
    // For 20 kingdoms, ceil(20 / 9) = 3, 3 * 4 = 12 and ceil(sqrt(12)) = 4. The divisions in the
    // next line are whole-number ones from left to right: (4 + 5) / 2 = 4, 4 * 3 = 12, 12 / 2 = 6.
    // The spiral then starts at (5, 6).
    const int side = static_cast<int>(std::ceil(std::sqrt(std::ceil(static_cast<double>(kingdoms.size()) / 9) * 4)));
    const int middle = (side + 5) / 2 * 3 / 2;
    int x = middle - 1, y = middle, leg = 0, walked = 0;
    for (ServerListInfo& kingdom : kingdoms) {
        kingdom.x = x;
        kingdom.y = y;
        // The remainder of a negative number is not positive in C++, so 6 is added and the
        // remainder taken again, which keeps the result between 1 and 6. With the middle at 6, the
        // place (5, 6) gives 1 + 0 + 3 = 4 and thus picture 5.
        kingdom.picture = (((middle - x) + 2 * (middle - y) + 3) % pictures + pictures) % pictures + 1;
        x += steps[leg % 4].first;
        y += steps[leg % 4].second;
        // A leg has leg / 2 + 1 steps, so the lengths run 1, 1, 2, 2, 3, 3. From (5, 6) the path
        // goes to (5, 5), (4, 5), (4, 6), (4, 7), (5, 7) and (6, 7), and never meets itself.
        if (++walked <= leg / 2) continue;
        walked = 0;
        ++leg;
    }
}

ServerListInfo kingdomOf(const Dictionary* row) {
    ServerListInfo kingdom;
    kingdom.id = row->intForKey("id");
    kingdom.name = row->stringForKey("name");
    kingdom.hot = row->boolForKey("hot");
    kingdom.banner = row->stringForKey("banner").empty() ? "UN" : row->stringForKey("banner");
    kingdom.kingAllianceName = row->stringForKey("kingAllianceName");
    kingdom.abbr = row->stringForKey("abbr");
    kingdom.allianceIcon = row->stringForKey("allianceIcon");
    kingdom.kingName = row->stringForKey("kingName");
    return kingdom;
}
}

// Tiles

const TiledMap* WorldController::getMap() {
    const WorldMapView* view = WorldMapView::instance();
    return view ? view->getMap() : nullptr;
}

WorldCityInfo* WorldController::findTile(int index) {
    // Uses find(), so asking about an unknown tile does not add it.
    const auto found = tiles.find(static_cast<unsigned>(index));
    return found == tiles.end() ? nullptr : &found->second;
}

WorldCityInfo& WorldController::tileAt(int index) {
    const auto [tile, isNew] = tiles.try_emplace(static_cast<unsigned>(index));
    // Runs once for an entry, when it is made. A tile that is known already keeps its data.
    if (isNew) tile->second.setInfo(tile->first);
    return tile->second;
}

PlayerTileInfo::Relation WorldController::relationTo(const std::string& name, const std::string& allianceId) {
    const PlayerInfo& player = data()->playerInfo;
    if (name == player.name) return PlayerTileInfo::Self;
    // Without the check for membership, two empty alliance ids would be equal and turn a stranger
    // into an ally.
    return player.isInAlliance() && allianceId == player.getAllianceId() ? PlayerTileInfo::Ally : PlayerTileInfo::Stranger;
}

bool WorldController::isCityCanSettle(Point city) {
    Point points[4];
    getFourTilePointByCityPos(city, points[0], points[1], points[2], points[3]);
    return std::all_of(std::begin(points), std::end(points), [this](Point point) {
        const int index = getIndexByPoint(point);
        // The index is checked first, because tileAt would otherwise add an entry for a place
        // outside the map. One unfit tile of the four is enough to refuse the place.
        return ways::isTile(index) && tileAt(index).type == OriginTile && tileAt(index).terrainType != "stop";
    });
}

bool WorldController::isSelfThrone(const WorldCityInfo& tile) { return isOurs(tile.throneAllianceId, tile.throneOwnerId); }

bool WorldController::isSelfTrebuchet(const WorldCityInfo& tile) { return isOurs(tile.trebuchetAllianceId, tile.trebuchetOwnerId); }

void WorldController::sendTileDetailReq(int index, const Outcome& outcome) {
    request::tileDetails(data()->playerInfo.currentServerId, index, outcome);
}

// The kind of push is ignored: whichever it is, the incoming marches are requested.
void WorldController::sendClientPushRequest(ClientWorldPushType) { request::incomingMarches(); }

void WorldController::onCityMoved(int index) {
    playSound("harvest_light");
    // Clear the detected marches: they were heading for the old location, where they will find no city.
    watchtower()->enemies.clear();
    cityPoint = getPointByIndex(static_cast<unsigned>(index));
    // If the city was destroyed while this request was under way, the move has brought it back to the map.
    CityCrashView::close();
    // The map may not be open, so the state above is updated without it. It is told last, when
    // cityPoint already holds the new place.
    if (WorldMapView* view = WorldMapView::instance()) view->onCityMoveCallback(String::create(std::to_string(index)));
}

// Favourites

void WorldController::initFavoriteInfo() {
    // Once a favourite is stored, nothing more is requested. While there is none, each call sends
    // a request.
    if (favorites.empty()) request::favourites();
}

void WorldController::onFavoriteInfoCallback(const Array* rows) {
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        const Dictionary* tile = rows->dictAt(i);
        if (!tile) continue;
        const int index = tile->intForKey("point"), server = tile->intForKey("server");
        favorites[getFavoriteKey(index, server)] = {getPointByIndex(static_cast<unsigned>(index)), tile->stringForKey("name"),
                                                    tile->intForKey("type"), server, tile->intForKey("createTime")};
    }
}

bool WorldController::isInFavorite(const WorldCityInfo& tile, int serverId) const {
    const int index = tile.mainIndex();
    const auto isKept = [&](int offset) { return favorites.count(getFavoriteKey(index + offset, serverId)) > 0; };
    // A city covers four tiles, and the player may have saved any of them.
    return isKept(0) || (tile.parentCityIndex != -1 && (isKept(-1) || isKept(1) || isKept(-mapWidth) || isKept(mapWidth)));
}

// Kingdoms

void WorldController::getServerList() { request::allKingdoms(); }

void WorldController::parseServerList(const Dictionary* answer) {
    if (!answer || !answer->has("list")) return;
    kingdoms.clear();
    PlayerInfo& player = data()->playerInfo;
    const Array* list = answer->arrayForKey("list");
    for (unsigned i = 0; list && i < list->count(); ++i) {
        const Dictionary* row = list->dictAt(i);
        if (!row) continue;
        kingdoms.push_back(kingdomOf(row));
        if (kingdoms.back().id == player.serverId) player.serverName = kingdoms.back().name;
    }
    // Has to wait for the whole list, since the middle of the spiral depends on the number of
    // kingdoms.
    layOut(kingdoms);
}

// Exploring

void WorldController::addMonsetResearchInfo(const Dictionary* row, bool notify) {
    MonsterSearchResultInfo* result = MonsterSearchResultInfo::create();
    result->parse(row);
    // The number is the count before this result is added, so the first result in an empty list
    // gets 0.
    result->message = lang(texts::explorationStep, std::to_string(monsterSearchResults->count())) + result->describe();
    monsterSearchResults->addObject(result);
    if (notify) post("world_monster_research_change", result);
}

}
