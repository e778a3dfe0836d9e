/*
 * Converts between positions, cells and tile indexes of the staggered world map, and asks for
 * tiles as the view moves. `setPosition` leads to `isNeedUpdate`, which tracks two centres: the
 * current one for the shown coordinates, and that of the last request. Once the view is far enough
 * from the latter, `updateDynamicMap` requests tiles. `setScale` sizes the drawn window with the
 * same distances.
 */
#include "Classes/scene/world/DynamicTiledMap.h"

#include <algorithm>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
constexpr float halfWidth = DynamicTiledMap::tileSize.width / 2, halfHeight = DynamicTiledMap::tileSize.height / 2;
/// The distance that the view may move from the centre of the last request, in cells, before new tiles are requested.
constexpr int freeColumns = 3, freeRows = 10;
constexpr std::uint32_t plainGround = 3;

// For a size of 10, -1 becomes 1, 10 becomes 9 and 12 becomes 7. The result is in range only for
// cells less than one map size outside.
int mirrored(int value, int size) { return value < 0 ? -value : value >= size ? 2 * size - 1 - value : value; }
}

// Casts a ray to the right and flips the result at each edge it crosses. The lower end of an edge
// counts and the upper does not, so a ray through a side corner is not counted twice.
bool PtInPolygon(Point point, Point centre) {
    const Point corners[] = {{-halfWidth, 0}, {0, halfHeight}, {halfWidth, 0}, {0, -halfHeight}};
    const Point p = point - centre;
    bool isInside = false;
    for (int i = 0; i < 4; ++i) {
        const Point a = corners[i], b = corners[(i + 1) % 4];
        const bool isBeside = std::min(a.y, b.y) <= p.y && p.y < std::max(a.y, b.y);
        if (isBeside && p.x < (p.y - a.y) * (b.x - a.x) / (b.y - a.y) + a.x) isInside = !isInside;
    }
    return isInside;
}

DynamicTiledMap* DynamicTiledMap::create(const std::string& file, Point centre) { return initialised(new DynamicTiledMap, file, centre); }

bool DynamicTiledMap::init(const std::string& file, Point centre) {
    m_currentCentre = m_requestCentre = centre;
    return TiledMap::init(file, centre);
}

// Conversion of coordinates

Point DynamicTiledMap::getNewViewPointByTilePoint(Point cell) { return {2 * cell.x + (static_cast<int>(cell.y) % 2 ? 2 : 1), cell.y + 1}; }

// The point counts half tiles: cell (2, 4) has the point (5, 5), and (2, 3) has (6, 4), since odd
// rows lie half a tile to the right.
Point DynamicTiledMap::getViewPointByNewViewPoint(Point point) { return exchangeGLToTile({point.x * halfWidth, point.y * halfHeight}); }

Point DynamicTiledMap::getViewPointByTilePoint(Point cell) { return getViewPointByNewViewPoint(getNewViewPointByTilePoint(cell)); }

Point DynamicTiledMap::getTilePointByViewPoint(Point position) {
    const Point p = exchangeGLToTile(position);
    // The bounding rectangles of even and odd rows overlap, so each kind of row yields a candidate
    // and the diamond test decides. With half sizes of 1, p = (5, 5) gives (2, 4) and (2, 5); the
    // centre of (2, 4) is (5, 5), so it wins.
    const Point even(std::trunc(p.x / tileSize.width), 2 * std::trunc(p.y / tileSize.height));
    const Point odd(std::trunc((p.x - halfWidth) / tileSize.width), 2 * std::trunc((p.y - halfHeight) / tileSize.height) + 1);
    for (const Point cell : {even, odd})
        if (PtInPolygon(p, exchangeGLToTile(getViewPointByTilePoint(cell)))) return cell;
    return {};
}

Point DynamicTiledMap::getNewViewPointByViewPoint(Point position) { return getNewViewPointByTilePoint(getTilePointByViewPoint(position)); }

Point DynamicTiledMap::getTilePointByNewViewPoint(Point point) { return getTilePointByViewPoint(getViewPointByNewViewPoint(point)); }

Point DynamicTiledMap::positionOfTile(int index) { return getViewPointByNewViewPoint(WorldController::getPointByIndex(index)); }

int DynamicTiledMap::indexOfCell(Point cell) { return WorldController::getIndexByPoint(getNewViewPointByTilePoint(cell)); }

// Movement of the view, and requests for new tiles

void DynamicTiledMap::setPosition(Point position) {
    TiledMap::setPosition(position);
    WorldMapView* scene = WorldMapView::instance();
    if (scene && scenes()->getCurrentSceneId() == SCENE_ID_WORLD) scene->hideWhatIsOffScreen();
    // `isNeedUpdate` stores the new centres, so a second call for the same position returns false.
    if (isNeedUpdate()) updateDynamicMap(lastCentre);
}

/// Sets the scale, and the number of cells that are drawn around the centre of the last request. They must fill the window until the view
/// has moved far enough for the next request.
void DynamicTiledMap::setScale(float scale) {
    TiledMap::setScale(scale);
    if (scale <= 0) return;
    const Size half = windowSize() / (2 * scale);
    const int spareCells = 3;
    // With half a window 4.5 tiles wide, at least 4 + 3 + 3 = 10 columns are needed on each side.
    // Rows lie half a tile height apart, hence `halfHeight` and twice the spare cells.
    setWindow(std::max(windowColumns / 2, static_cast<int>(half.width / tileSize.width) + freeColumns + spareCells),
              std::max(windowRows / 2, static_cast<int>(half.height / halfHeight) + freeRows + 2 * spareCells));
}

bool DynamicTiledMap::isNeedUpdate() {
    WorldMapView* scene = WorldMapView::instance();
    if (!scene || !scene->getViewport()) return false;
    scene->updateDirection();
    const Point centre = getTilePointByViewPoint(scene->getViewport()->getCurrentCenterGridPoint());
    if (centre == m_currentCentre) return false;
    WorldMapView::showCoordinates(getNewViewPointByTilePoint(centre));
    m_currentCentre = centre;
    // After a request at (100, 200), a move to (103, 210) needs no new one, but (104, 200) does.
    if (std::abs(centre.x - m_requestCentre.x) <= freeColumns && std::abs(centre.y - m_requestCentre.y) <= freeRows) return false;
    m_requestCentre = centre;
    return true;
}

void DynamicTiledMap::updateDynamicMap(Point cell) {
    WorldMapView* scene = WorldMapView::instance();
    if (!scene || data()->playerInfo.uid.empty()) return;
    // A negative cell stands for the stored request centre, and only then is `updateMap` called.
    if (cell.x < 0 || cell.y < 0) {
        cell = m_requestCentre;
        updateMap(cell);
    }
    // The last column and the last row have no tiles (see `ways::isTile`). There, request the tiles around the neighbouring cell.
    cell = {std::min<float>(cell.x, columns - 2), std::min<float>(cell.y, rows - 2)};
    if (scene->askForTiles(data()->playerInfo.currentServerId, indexOfCell(cell))) isRequestSent = true;
}

std::uint32_t DynamicTiledMap::gidBeyondEdge(const TiledMapLayer& layer, int column, int row) const {
    // Caps the mirrored tile: gid 7 becomes 3, gid 2 stays 2.
    return std::min(plainGround, layer.tileGIDAt(Point(mirrored(column, columns), mirrored(row, rows))));
}

}
