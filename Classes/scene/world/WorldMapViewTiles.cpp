#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/CCThreadManager.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/moving/MoveCityPopUpView.h"

namespace game {

namespace {
constexpr std::size_t mostDrawn = 500, keptDrawn = 400;
/// Tile records farther from the view than this, in tile points, may be removed.
constexpr Point keptReach{26, 50};
constexpr std::uint32_t cityGround = 138;
constexpr int ignoredType = 4, firstThronePart = 101;
constexpr int woodField = 0, foodField = 1;

constexpr Point throneCells[] = {{250, 1002}, {249, 1001}, {249, 1000}, {248, 999}, {250, 1001}, {250, 1000}, {249, 999}, {249, 998},
                                 {251, 1000}, {250, 999},  {250, 998},  {249, 997}, {251, 999},  {251, 998},  {250, 997}, {250, 996}};

/// The data that the worker thread gets from an answer: plain numbers, which it sorts into the drawing order.
struct TileOrder : Object {
    unsigned number = 0;
    int kingdom = 0;
    std::vector<std::pair<int, int>> distancesAndTiles;
};

float stepsBetween(Point a, Point b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

float lineBetween(Point a, Point b) { return a.distance(b); }

/// Stores the tile in `remembered`, unless that already refers to a tile of the same type that is at least as near.
void keepNearest(int& remembered, const WorldCityInfo& tile, Point centre, float (*measure)(Point, Point)) {
    const WorldCityInfo* old = world()->findTile(remembered);
    const auto distanceOf = [&](int index) { return measure(WorldController::getPointByIndex(index), centre); };
    if (!old || old->type != tile.type || distanceOf(tile.cityIndex) < distanceOf(remembered)) remembered = tile.cityIndex;
}

/// Returns whether the tutorial is at a step that leads to a field of food. The present table has none.
bool isLookingForFood() {
    const std::string& step = guide()->getCurrentId();
    return step == "3070933" || step == "3070934";
}

/// Remembers the nearest tiles to which quests and the tutorial lead the player.
void noteTarget(const WorldCityInfo& tile, Point centre, bool isLookingForMonster) {
    const bool isFreeField = tile.type == ResourceFieldTile && tile.owner.empty();
    if (isFreeField && tile.resourceType == woodField) keepNearest(quests()->woodTileIndex, tile, centre, stepsBetween);
    if (isFreeField && tile.resourceType == foodField) {
        keepNearest(quests()->foodTileIndex, tile, centre, stepsBetween);
        if (isLookingForFood()) keepNearest(guide()->foodTileIndex, tile, centre, lineBetween);
    }
    if (tile.type != FieldMonsterTile) return;
    keepNearest(quests()->monsterTileIndex, tile, centre, stepsBetween);
    if (isLookingForMonster && CCCommonUtils::getPropById(tile.monsterId, "level") == "1")
        keepNearest(guide()->monsterTileIndex, tile, centre, lineBetween);
}

/// The ground is cleared in blocks of four neighbouring cells. Returns the block that contains this cell.
std::vector<Point> groundBlockOf(Point cell) {
    const Point point = DynamicTiledMap::getNewViewPointByTilePoint(cell);
    const bool isOdd = static_cast<int>(point.x) % 2, isFirst = static_cast<int>(point.x + point.y) % 4 == 2;
    const Point top = cell + (isOdd ? Point(0, isFirst ? 0 : -2) : Point(isFirst ? 1 : 0, -1));
    return {top, top + Point(-1, 1), top + Point(0, 1), top + Point(0, 2)};
}

bool isEmptyCell(Point cell) {
    const WorldCityInfo* tile = world()->findTile(DynamicTiledMap::indexOfCell(cell));
    return !tile || tile->type == OriginTile;
}

void openInvitedMove(int index, const std::string& mailUid) {
    const Size half = windowSize() / 2;
    popups()->setTouchPos({half.width - DynamicTiledMap::tileSize.width / 2, half.height});
    MoveCityPopUpView* move = MoveCityPopUpView::create(index);
    if (move) move->addMailUid(mailUid);
    popups()->addPopupView(move);
}

WorldCityInfo* tileOf(Object* index) {
    const auto* value = dynamic_cast<Value*>(index);
    return value ? world()->findTile(value->intValue()) : nullptr;
}
}

// Handling of the server's answer for the visible area

/// Updates the tiles' records immediately, not only when the tiles are drawn. Otherwise, the answer could overwrite newer data from a later
/// notification.
void WorldMapView::callBackMapInfo(Dictionary* answer) {
    if (!answer || !answer->has("timeStamp") || answer->intForKey("timeStamp") < m_state->requestTime) return;
    const Point centre(answer->intForKey("x"), answer->intForKey("y"));
    forgetFarTiles();
    std::vector<int>& changed = m_state->answeredTiles;
    if (answer->intForKey("t") == 0) {
        using Map = DynamicTiledMap;
        for (const int index : getCurrentTile(Map::getTilePointByNewViewPoint(centre), Map::windowRows, Map::windowColumns, Map::columns)) {
            world()->tiles[index].setInfo(static_cast<unsigned>(index));
            changed.push_back(index);
        }
    }
    const Array* rows = answer->arrayForKey("points");
    for (unsigned i = 0; rows && i < rows->count(); ++i)
        if (const Dictionary* row = rows->dictAt(i)) takeTile(row, centre, changed);
    // Ignore the marches of another kingdom: they would later appear in the player's own kingdom.
    if (data()->playerInfo.isInSelfServer()) world()->initMarchInfo(answer->arrayForKey("m"));
    world()->hasTilesArrived = true;

    const Ref<TileOrder> order = adopt(new TileOrder);
    order->number = ++m_state->lastAnswer;
    order->kingdom = data()->playerInfo.currentServerId;
    for (const int index : changed) {
        const WorldCityInfo* tile = world()->findTile(index);
        if (tile) order->distancesAndTiles.emplace_back(stepsBetween(WorldController::getPointByIndex(tile->mainIndex()), centre), index);
    }
    CCThreadManager::getInstance()->runInNewThread(this, &WorldMapView::asyncCityInfoParse, order);
}

void WorldMapView::takeTile(const Dictionary* row, Point centre, std::vector<int>& changed) {
    const int anchor = row->intForKey("i"), type = row->intForKey("t");
    if (!WorldController::isIndex(anchor) || type == ignoredType || (type == CityTile && row->stringForKey("o").empty())) return;
    const bool isLarge = type == CityTile || type == ThroneSeatTile;
    const int front = isLarge ? ways::frontTileOf(anchor) : anchor;
    for (const int index : type == CityTile ? ways::tilesOfCity(anchor) : std::vector<int>{front}) {
        if (!WorldController::isIndex(index)) continue;
        WorldCityInfo& tile = world()->tileAt(index);
        tile.setInfo(row);
        tile.parentCityIndex = isLarge ? anchor : -1;
        noteTarget(tile, centre, isLookingForMonster());
        changed.push_back(index);
    }
    onHideSameBoard(front);
    for (std::size_t part = 0; type == ThroneSeatTile && part < std::size(throneCells); ++part) {
        WorldCityInfo& tile = world()->tileAt(DynamicTiledMap::indexOfCell(throneCells[part]));
        tile.type = ThroneSeatTile;
        tile.parentCityIndex = anchor;
        tile.thronePicture = std::to_string(firstThronePart + part);
        changed.push_back(tile.cityIndex);
    }
}

void WorldMapView::asyncCityInfoParse(Object* job) {
    auto& tiles = static_cast<TileOrder*>(job)->distancesAndTiles;
    std::sort(tiles.begin(), tiles.end(), [](auto a, auto b) { return a.first != b.first ? a.first > b.first : a.second < b.second; });
    tiles.erase(std::unique(tiles.begin(), tiles.end()), tiles.end());
    CCThreadManager::getInstance()->runInMainThread(this, &WorldMapView::addCityInMainThread, job);
}

void WorldMapView::addCityInMainThread(Object* job) {
    const auto* order = static_cast<TileOrder*>(job);
    // Ignore the sorted tiles of an older answer: those of the newest answer include them.
    if (instance() != this || order->number != m_state->lastAnswer || order->kingdom != data()->playerInfo.currentServerId) return;
    doClearAllMarch();
    m_state->answeredTiles.clear();
    m_state->pendingTiles.clear();
    for (const auto& [distance, index] : order->distancesAndTiles) m_state->pendingTiles.push_back(index);
    m_state->isCreatingTiles = true;
    m_state->layers.spinner->setVisible(true);
    if (m_state->pendingTiles.size() == 1) drawPendingTiles();
    // After a new log-in, the player's city may be in another place.
    updateDirection();
    doWhatWaited();
    post("worldMapRefresh");
}

/// Carries out what other screens have requested before the map was ready: showing a tile or a march, or moving the city by invitation.
/// Drops these requests if the player has opened a page meanwhile.
void WorldMapView::doWhatWaited() {
    if (popups()->hasFullScreenView()) {
        world()->pendingTargetTile = -1;
        world()->pendingMarchUuid.clear();
        alliances()->pendingMoveInvite = 0;
    }
    if (const int index = std::exchange(world()->pendingTargetTile, -1); index != -1) {
        AllianceManager* alliance = alliances();
        if (std::exchange(alliance->pendingMoveInvite, 0) == 1) {
            // Wait until open dialogs have closed: they would receive the touches with which the player places the city. Check the kingdom
            // afterwards, because the invitation applies only to the player's own.
            popups()->reopenAfterDialogs([index, mail = alliance->pendingMoveInviteMailId] {
                if (data()->playerInfo.isInSelfServer()) openInvitedMove(index, mail);
            });
        } else {
            // The index of a city may be the point between its four tiles, which is not a tile itself. In this case, open the city's front
            // tile.
            const WorldCityInfo* front = world()->findTile(ways::frontTileOf(index));
            const bool isBetweenTiles = !world()->findTile(index) || (front && front->parentCityIndex == index);
            doTilePanelOpen(isBetweenTiles ? ways::frontTileOf(index) : index);
        }
        alliance->pendingMoveInviteMailId.clear();
    }
    onTroopInfoShow(std::exchange(world()->pendingMarchUuid, ""));
    if (const int index = std::exchange(world()->pendingFreshResourceTile, -1); index != -1) playFreshResAni(index);
}

std::set<int> WorldMapView::getCurrentTile(Point centre, int rows, int columns, int columnCount) {
    const int left = std::max(0, static_cast<int>(centre.x) - columns / 2), top = std::max(0, static_cast<int>(centre.y) - rows / 2);
    std::set<int> indices;
    for (int row = top; row < std::min(top + rows, DynamicTiledMap::rows); ++row)
        for (int column = left; column < std::min(left + columns, columnCount); ++column)
            if (const int index = DynamicTiledMap::indexOfCell(Point(column, row)); WorldController::isIndex(index)) indices.insert(index);
    return indices;
}

bool WorldMapView::isKept(int index) const {
    const Point centre = DynamicTiledMap::getNewViewPointByTilePoint(m_state->map->getRequestCentre());
    const Point way = WorldController::getPointByIndex(static_cast<unsigned>(index)) - centre;
    return std::abs(way.x) <= keptReach.x && std::abs(way.y) <= keptReach.y;
}

/// Removes the records of distant tiles to limit the memory. They are requested again when the view returns.
void WorldMapView::forgetFarTiles() {
    auto& tiles = world()->tiles;
    for (auto next = tiles.begin(); next != tiles.end();) {
        const auto entry = next++;
        WorldCityInfo& tile = entry->second;
        if (isKept(static_cast<int>(entry->first))) continue;
        const auto owner = world()->players.find(tile.owner);
        const bool isOwned = owner != world()->players.end();
        if (tile.mainIndex() == m_state->openedTile || (isOwned && owner->second.relation == PlayerTileInfo::Self)) continue;
        if (isOwned && owner->second.cityIndex == tile.parentCityIndex) world()->players.erase(owner);
        const bool hasLeftTraces = tile.type != OriginTile || m_state->tileNodes.count(entry->first);
        tile.vacate();
        if (hasLeftTraces) onReleaseCity(tile);
        tiles.erase(entry);
    }
    m_state->drawnTiles.remove_if([&](int index) { return !tiles.count(index); });
}

// Drawing of tiles

void WorldMapView::onCreateCity(WorldCityInfo& tile) {
    const int index = tile.cityIndex;
    drawBorder(tile);
    onReleaseCity(tile);
    if (tile.type == FieldMonsterTile && tile.monsterLife <= 0 && !tile.monsterLifeChanged) return;
    const bool needsGround =
        tile.type == CityTile || tile.type == CampTile || tile.type == ResourceFieldTile || tile.type == FieldMonsterTile;
    if (needsGround) setGroundTile(tile.tilePos, false);
    if ((!needsGround && tile.type != ThroneSeatTile) || m_state->movingCities.count(tile.parentCityIndex)) return;

    std::list<int>& drawn = m_state->drawnTiles;
    if (drawn.size() > mostDrawn)
        for (; drawn.size() > keptDrawn; drawn.pop_front())
            if (WorldCityInfo* oldest = world()->findTile(drawn.front())) onReleaseCity(*oldest);
    drawn.remove(index);
    drawn.push_back(index);
    addUnderNode(index);
}

void WorldMapView::onReleaseCity(WorldCityInfo& tile) {
    delUnderNode(tile.cityIndex);
    setGroundTile(tile.tilePos, true);
}

void WorldMapView::setGroundTile(Point cell, bool restore) {
    const std::vector<Point> block = groundBlockOf(cell);
    const int key = DynamicTiledMap::indexOfCell(block.front());
    if (m_state->clearedGround.count(key) != restore || (restore && !std::all_of(block.begin(), block.end(), isEmptyCell))) return;
    TiledMapLayer *ground = m_state->map->layerNamed("ground"), *plants = m_state->map->layerNamed("tile");
    for (const Point each : block) {
        restore ? ground->revertTileGID(each) : ground->setTileGID(cityGround, each);
        restore ? plants->revertTileGID(each) : plants->setTileGID(0, each);
        // Read the terrain again: a lake that is no longer drawn must not prevent a city from being placed here.
        if (WorldCityInfo* tile = world()->findTile(DynamicTiledMap::indexOfCell(each))) tile->setOriginInfo();
    }
    if (restore)
        m_state->clearedGround.erase(key);
    else
        m_state->clearedGround.insert(key);
}

void WorldMapView::clearTiles() {
    while (!m_state->tileNodes.empty()) delUnderNode(m_state->tileNodes.begin()->first);
    m_state->drawnTiles.clear();
    m_state->layers.borders->removeAllChildren();
    m_state->layers.areaLabels->removeAllChildren();
    m_state->clearedGround.clear();
    for (const char* name : {"ground", "tile"}) m_state->map->layerNamed(name)->revertAll();
}

// Updates of single tiles

void WorldMapView::refreshMonster(Object* index) {
    if (WorldCityInfo* tile = tileOf(index)) onCreateCity(*tile);
}

void WorldMapView::trebuchetAttack(Dictionary* shot) {
    if (WorldCityInfo* tile = shot ? tileOf(shot->objectForKey("pointId")) : nullptr) onCreateCity(*tile);
}

void WorldMapView::resetTrebuchet(Object* index) {
    if (WorldCityInfo* tile = tileOf(index)) onCreateCity(*tile);
}

}
