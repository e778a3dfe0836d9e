#include "Classes/scene/world/ground/WorldMapGenerater.h"

#include <tinyxml2.h>

#include <cstdlib>
#include <memory>

#include "Classes/controller/world/WorldController.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/ground/TiledFourCell.h"

namespace game {

namespace {
constexpr int row = WorldController::mapWidth, lastIndex = row * WorldController::mapHeight;
constexpr int lastX = DynamicTiledMap::columns - 1, lastY = DynamicTiledMap::rows - 1;
constexpr int blockSize = 60;

// Ids of images in the template map. Images 1 to `plainGrounds` show plain ground. `landBases` contains the first image of each kind of
// terrain, and `relicKind` is an index in `landBases`.
constexpr int plainGrounds = 4, relicKind = 3, relicCore = 81, firstSideVariant = 16;
constexpr int landBases[] = {5, 24, 43, 62};
constexpr int firstMountain = 99, firstDecoration = 125, coveredDecoration = 137;

int roll(int sides) { return static_cast<int>(lrand48() % sides); }

int indexAt(int x, int y) { return x <= lastX && y <= lastY ? WorldController::getIndexByPoint(Point(x, y)) : 0; }

/// Calls `place` for random points in each block of the map. The number of points is also random: at least `least`, and less than
/// `least` + `spread`.
void scatter(int least, int spread, const std::function<void(int x, int y)>& place) {
    for (int left = 1; left <= lastX; left += blockSize)
        for (int top = 1; top <= lastY; top += blockSize)
            for (int tries = least + roll(spread); tries > 0; --tries) place(left + roll(blockSize), top + roll(blockSize));
}

/// Returns the image for a tile of a patch of terrain. The images of each terrain are numbered from 1. `corners` is a bit mask of the
/// tile's corners that belong to the patch. If these are the two corners of one side, one of two images is chosen at random.
int variantOf(int corners) {
    constexpr int sides[] = {3, 5, 10, 12};
    const int* side = std::find(std::begin(sides), std::end(sides), corners);
    return side != std::end(sides) && roll(2) ? firstSideVariant + static_cast<int>(side - sides) : corners;
}

void writeLayer(tinyxml2::XMLElement* layer, const std::vector<std::uint8_t>& pictures) {
    tinyxml2::XMLElement* cells = layer->FirstChildElement("data");
    tinyxml2::XMLElement* cell = cells ? cells->FirstChildElement("tile") : nullptr;
    for (int y = 0; y <= lastY; ++y)
        for (int x = 0; x <= lastX && cell; ++x, cell = cell->NextSiblingElement("tile")) cell->SetAttribute("gid", pictures[x + y * row]);
}
}

WorldMapGenerater* WorldMapGenerater::create() {
    static std::unique_ptr<WorldMapGenerater> instance;
    if (instance) return instance.get();
    instance = std::make_unique<WorldMapGenerater>();
    if (!instance->init()) instance.reset();
    return instance.get();
}

bool WorldMapGenerater::generateMap() {
    initMap();
    addRelic();
    for (int kind = 0; kind < relicKind; ++kind) addTileFourLand(kind);
    addMoutains();
    addLandDecoration();
    return outputFile();
}

void WorldMapGenerater::initMap() {
    m_decoration.assign(lastIndex + 1, 0);
    m_ground.resize(lastIndex + 1);
    for (std::uint8_t& ground : m_ground) ground = 1 + roll(plainGrounds);
}

void WorldMapGenerater::addRelic() { addRelicToMap(250, 1000, 52, 52); }

void WorldMapGenerater::addRelicToMap(int x, int y, int width, int height) {
    constexpr int coreReach = 3;
    std::set<int> area;
    for (int i = -width / 2; i < width / 2; ++i)
        for (int j = -height / 2; j < height / 2; ++j) area.insert(indexAt(x + i, y + j));
    addTileFourLand(relicKind, area);
    for (int i = -coreReach; i <= coreReach; ++i)
        for (int j = -coreReach; j <= coreReach; ++j) m_ground[indexAt(x + i, y + j)] = relicCore;
}

// Patches of terrain

void WorldMapGenerater::addTileFourLand(int kind, std::set<int> claimed) {
    if (kind != relicKind) scatter(5, 6, [&](int x, int y) { addTileFourCells(indexAt(x, y), 3 + roll(47), claimed); });
    std::map<int, int> cells;
    for (const int index : claimed) {
        cells[index] |= TiledFourCell::RightBottom;
        cells[index + 1] |= TiledFourCell::LeftBottom;
        cells[index + row] |= TiledFourCell::RightTop;
        cells[index + row + 1] |= TiledFourCell::LeftTop;
    }
    for (const auto& [index, corners] : cells) {
        m_ground[index] = landBases[kind] + variantOf(corners) - 1;
        if (kind == 0 && corners == TiledFourCell::AllCorners && roll(20) == 0) m_decoration[index] = coveredDecoration;
    }
}

void WorldMapGenerater::addTileFourCells(int start, int steps, std::set<int>& claimed) const {
    std::set<int> patch;
    std::vector<int> candidates;
    if (canGrowOn(start, claimed)) candidates.push_back(start);
    for (; steps > 0 && !candidates.empty(); --steps) {
        std::swap(candidates[roll(static_cast<int>(candidates.size()))], candidates.back());
        const int index = candidates.back();
        candidates.pop_back();
        patch.insert(index);
        for (const int next : {index - 1, index + 1, index - row, index + row})
            if (!patch.count(next) && canGrowOn(next, claimed)) candidates.push_back(next);
    }
    claimed.merge(patch);
}

/// Returns whether the patch can grow on this tile. Patches keep a distance of one tile from each other and from the edge.
bool WorldMapGenerater::canGrowOn(int index, const std::set<int>& claimed) const {
    const int x = index % row, y = index / row;
    if (x <= 0 || x >= lastX || y <= 0 || y >= lastY) return false;
    for (const int middle : {index - row, index, index + row})
        for (const int near : {middle - 1, middle, middle + 1})
            if (m_ground[near] > plainGrounds || claimed.count(near)) return false;
    return true;
}

// Mountains and decoration

bool WorldMapGenerater::isOpenLand(int index) const {
    return m_ground[index] <= plainGrounds || (m_ground[index] >= landBases[1] && m_ground[index] < landBases[relicKind]);
}

void WorldMapGenerater::addMoutains() {
    scatter(5, 6, [this](int x, int y) {
        addMountain(x, y);
        if (roll(2)) addMountain(x + 2, y);
        if (roll(2)) addMountain(x + 2, y + 2);
        if (roll(2)) addMountain(x, y + 2);
    });
}

void WorldMapGenerater::addMountain(int x, int y) {
    if (x >= lastX || y >= lastY) return;
    const int index = indexAt(x, y);
    const std::vector<int> pieces = {index, index - 1, index - row - 1, index - row};
    if (std::any_of(pieces.begin(), pieces.end(), [this](int piece) { return m_decoration[piece] != 0; })) return;
    if (std::none_of(pieces.begin(), pieces.end(), [this](int piece) { return isOpenLand(piece); })) return;
    int picture = firstMountain + roll(3) * 4;
    for (const int piece : pieces) m_decoration[piece] = picture++;
}

void WorldMapGenerater::addLandDecoration() {
    scatter(450, 300, [this](int x, int y) {
        const int index = indexAt(x, y);
        if (index && !m_decoration[index] && isOpenLand(index)) m_decoration[index] = firstDecoration + roll(roll(4) ? 5 : 12);
    });
}

bool WorldMapGenerater::outputFile() const {
    tinyxml2::XMLDocument file;
    if (file.LoadFile((templateFolder + "/1201xml.tmx").c_str()) != tinyxml2::XML_SUCCESS) return false;
    tinyxml2::XMLElement* map = file.FirstChildElement("map");
    if (!map || !map->FirstChildElement("layer")) return false;
    writeLayer(map->FirstChildElement("layer"), m_ground);
    writeLayer(map->LastChildElement("layer"), m_decoration);
    return file.SaveFile((resultFolder + "/WorldMap.tmx").c_str()) == tinyxml2::XML_SUCCESS;
}

}
