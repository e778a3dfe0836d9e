/*
 * Clears a cloud map by collecting, for each tile, which of its corners are free. Both openFog
 * methods pass tiles to setFogAroundPt, which spreads corners to the neighbours through
 * addCorners; refreshFog then writes the changed images in one go. A tile that gets its fourth
 * corner is saved through FogController under m_name. checkFog and getFogOpenPercent read that
 * saved list, not m_cells.
 */
#include "Classes/scene/world/ground/BlackCloud.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/scene/cropscene/FogController.h"
#include "Classes/scene/world/ground/TiledFourCell.h"

namespace game {

namespace {
using Cell = TiledFourCell;

/// Clearing a tile also clears the corners of its neighbours that touch it. Each entry contains the offset of a tile (rows count downwards)
/// and the corners that are cleared there.
constexpr std::pair<Point, int> touchedCorners[] = {
    {{-1, -1}, Cell::RightBottom}, {{0, -1}, Cell::RightBottom | Cell::LeftBottom},
    {{1, -1}, Cell::LeftBottom},   {{-1, 0}, Cell::RightBottom | Cell::RightTop},
    {{0, 0}, Cell::AllCorners},    {{1, 0}, Cell::LeftBottom | Cell::LeftTop},
    {{-1, 1}, Cell::RightTop},     {{0, 1}, Cell::RightTop | Cell::LeftTop},
    {{1, 1}, Cell::LeftTop},
};

// Reads "3_5,4_5" as the tiles (3, 5) and (4, 5). Entries with fewer than two numbers are skipped.
std::vector<Point> tilesIn(const std::string& list) {
    std::vector<Point> tiles;
    for (const std::string& entry : CCCommonUtils::splitString(list, ",")) {
        const std::vector<std::string> numbers = CCCommonUtils::splitString(entry, "_");
        if (numbers.size() >= 2) tiles.push_back(Point(text::toInt(numbers[0]), text::toInt(numbers[1])));
    }
    return tiles;
}

Node* sample() {
    BlackCloud* fog = BlackCloud::create("sampleFog", 20, 40);
    if (!fog) return nullptr;
    // The clouds are drawn at half size, so twice the window's size fills the window.
    fog->setContentSize(windowSize() * 2);
    fog->setAnchorPoint({});
    fog->openFog(Point(320, 430), 3);
    return fog;
}

const WorldViewEntry<BlackCloud> s_entry("BlackCloud", &sample);
}

BlackCloud* BlackCloud::create(const std::string& name, int width, int height) { return initialised(new BlackCloud, name, width, height); }

bool BlackCloud::init(const std::string& name, int width, int height) {
    m_map = TiledMap::create("cloud2.tmx", {});
    if (!Layer::init() || !m_map) return false;
    m_name = name;
    m_width = width;
    m_height = height;
    m_map->setWindow(static_cast<int>(m_map->getMapSize().width), static_cast<int>(m_map->getMapSize().height));
    addChild(m_map, 1);
    setScale(0.5f);
    // Needs the map, the name and the size set above: the name selects the saved tiles, and the
    // size limits which of them may be cleared.
    initFog();
    return true;
}

void BlackCloud::initFog() { openFog(FogController::getFogOpenArea(m_name)); }

void BlackCloud::openFog(const std::string& tiles) {
    for (const Point tile : tilesIn(tiles)) setFogAroundPt(tile);
    refreshFog();
}

void BlackCloud::openFog(Point point, int radius) {
    const Point centre = getMapTiledPos(m_map, point);
    // Cuts the corners off the square of tiles. Radius 3 gives a reach of 2, a diamond of 13
    // tiles; radius 5 gives 5, a 9 by 9 square without its corners, 57 tiles.
    const int reach = radius + ((2 * radius - 1) / 3 - 1) / 2 - 1;
    for (int i = 1 - radius; i < radius; ++i)
        for (int j = 1 - radius; j < radius; ++j)
            if (std::abs(i) + std::abs(j) <= reach) setFogAroundPt(centre + Point(i, j));
    refreshFog();
}

bool BlackCloud::checkFog(float x, float y) const {
    // The layer is scaled by half, so tiles lie half their size apart. With tiles 100 wide, tile 3
    // covers x from 125 to 225 here.
    const Size half = m_map->getTileSize() / 2;
    const float top = std::trunc(half.height * m_map->getMapSize().height);
    for (const Point tile : tilesIn(FogController::getFogOpenArea(m_name))) {
        const Point corner(std::trunc((tile.x - 0.5f) * half.width), std::trunc(top - (tile.y + 1.5f) * half.height));
        if (Rect(corner, half * 2).containsPoint({x, y})) return true;
    }
    return false;
}

int BlackCloud::getFogOpenPercent(int total) const {
    const int cleared = static_cast<int>(tilesIn(FogController::getFogOpenArea(m_name)).size());
    // Every four units of `total` count as one tile: with 400, 30 cleared tiles give 30 percent. A
    // total below 4 gives 0 instead of a division by zero.
    return total / 4 > 0 ? cleared * 100 / (total / 4) : 0;
}

Point BlackCloud::getMapTiledPos(const TiledMap* map, Point point) {
    const Size half = map->getTileSize() / 2;
    const float top = std::trunc(half.height * map->getMapSize().height);
    return {std::trunc((point.x - half.width / 2) / half.width), std::trunc((top - point.y - half.height / 2) / half.height)};
}

// Creates the cell on first access, so even a mere lookup adds an entry to m_cells, which keeps
// the cell.
TiledFourCell* BlackCloud::getCellByTiledPos(Point tile) {
    Ref<TiledFourCell>& cell = m_cells[Tile(tile.x, tile.y)];
    if (!cell) cell = TiledFourCell::create();
    return cell;
}

void BlackCloud::setFogAroundPt(Point tile) {
    const Size size = m_map->getMapSize();
    const int halfWidth = m_width / 2, halfHeight = m_height / 2;
    // With a map of 40 by 60 tiles and a size of 20 by 40, columns 0 to 29 and rows 40 to 59 may
    // be cleared.
    const bool mayClear = tile.x >= 0 && tile.x < size.width - halfWidth && tile.y >= size.height - halfHeight && tile.y < size.height;
    if (!mayClear || getCellByTiledPos(tile)->getiTotalNum() == Cell::AllCorners) return;
    for (const auto& [step, corners] : touchedCorners) addCorners(tile + step, corners);
}

// Corners add up over several calls. A tile between two cleared ones in a row gets its left
// corners from one and its right corners from the other, so it becomes clear and is saved too.
void BlackCloud::addCorners(Point tile, int corners) {
    TiledFourCell* cell = getCellByTiledPos(tile);
    const int before = cell->getiTotalNum();
    cell->addCorners(corners);
    if (cell->getiTotalNum() == before) return;
    m_changed.insert(Tile(tile.x, tile.y));
    if (cell->getiTotalNum() == Cell::AllCorners) FogController::saveFogOpenArea(m_name, text::format("%.f_%.f", tile.x, tile.y));
}

void BlackCloud::refreshFog() {
    if (TiledMapLayer* layer = m_map->layerNamed("cloudLayer"))
        for (const auto& [column, row] : m_changed) setGidByTotalNum(layer, Point(column, row));
    m_changed.clear();
}

void BlackCloud::setGidByTotalNum(TiledMapLayer* layer, Point tile) {
    const int corners = getCellByTiledPos(tile)->getiTotalNum();
    // Image numbers start at 1 and have the top and bottom pairs of bits swapped: RightBottom (4)
    // gives 2, RightTop (1) gives 5, AllCorners (15) gives 16.
    layer->setTileGID(corners % 4 * 4 + corners / 4 + 1, tile);
}

}
