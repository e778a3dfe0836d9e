/*
 * Draws the edges of alliance territories and conflict areas and keeps the territory fields of the
 * tiles in step with them. A tile's border text decides which lines it gets; shared edges are
 * rewritten in that text before drawing, and an emptied text makes the same drawing method erase
 * the old lines. Border containers and name labels are tagged with the plain tile index, so that a
 * redraw can find and replace them. Square areas are handled tile by tile through one helper that
 * lists the indices.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/nameWithAlliance.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/scene/world/ground/TiledFourCell.h"
#include "engine/effect/Particles.h"

namespace game {

namespace {
constexpr Color3 ownName{138, 181, 177}, otherName{227, 158, 158};
constexpr int ownOpacity = 125, otherOpacity = 175;
// The two values are equal by chance: the first is the width of an area in tiles, the second the
// kind of animation given to `createMarchAni`.
constexpr int areaSize = 11, edgeAnimation = 11;

/// One side of a tile. `TerritoryTileInfo::border` contains `letter` if a border line is drawn on this side. `hidden` replaces this letter
/// if the neighbouring tile belongs to the same alliance, so that no line is drawn between the two. No present message sets `border`.
struct Side {
    char letter, hidden;
    int neighbour;  // difference between the neighbouring tile's index and this one's
    Point scale;    // mirrors the image of the line to fit this side
};
// The order matters: `doAddAllianceArea` pairs each entry with the edge at the same position in
// its own list. No hidden letter is also a side's letter, so a hidden side is not found again.
constexpr Side sides[] = {{'l', 'z', -1, {-1, 1}},
                          {'r', 'y', 1, {1, -1}},
                          {'t', 's', -WorldController::mapWidth, {1, 1}},
                          {'b', 'x', WorldController::mapWidth, {-1, -1}}};

// The tile lies in the middle of an odd size: 11 reaches from -5 to +5 in both directions. An even
// size extends further towards the lower coordinates: 4 reaches from -2 to +1. Points whose index
// is 0 are left out, and a size of 0 gives an empty list.
std::vector<int> squareAround(int index, int size) {
    const Point corner = WorldController::getPointByIndex(index) - Point(size / 2, size / 2);
    std::vector<int> indices;
    // The size comes from the server. Limit it, so that a wrong value cannot create a huge list.
    size = std::min(size, DynamicTiledMap::windowRows * 2);
    for (int x = 0; x < size; ++x)
        for (int y = 0; y < size; ++y)
            if (const int each = WorldController::getIndexByPoint(corner + Point(x, y))) indices.push_back(each);
    return indices;
}

Sprite* addLine(Node* container, const std::string& picture, Point position, const Side& side) {
    Sprite* line = CCLoadSprite::createSprite(picture);
    line->setPosition(position);
    line->setScale(side.scale.x, side.scale.y);
    container->addChild(line);
    return line;
}

void addAllianceName(Node* layer, const WorldCityInfo& tile, bool isOwn) {
    CCLabelZD* name = CCLabelZD::create(nameWithAlliance(tile.allianceName, tile.allianceShortName), 20);
    name->setColor(isOwn ? ownName : otherName);
    name->setPosition(DynamicTiledMap::positionOfTile(tile.cityIndex) - Point(0, 72));
    // The name starts hidden; nothing here shows it. Its tag is the tile index, by which
    // `drawBorder` removes it.
    name->setVisible(false);
    layer->addChild(name, 0, tile.cityIndex);
}
}

// Removes the old lines and name before it looks at the border, so calling it with an empty border
// erases them. `tile` must be the entry stored in `world()`, because `onHideSameBoard` changes
// that entry and the result is read through this reference.
void WorldMapView::drawBorder(const WorldCityInfo& tile) {
    const int index = tile.cityIndex;
    const WorldMapLayers& layers = m_state->layers;
    layers.borders->removeChildByTag(index);
    layers.areaLabels->removeChildByTag(index);
    if (tile.territory.border.empty()) return;
    onHideSameBoard(index);
    // The text has a number, an underscore and the letters of the sides. With "1_lrt" and a left
    // neighbour of the same alliance it has become "1_zrt" by now, so lines are drawn on the right
    // and at the top. Without a second part there are no lines.
    const std::vector<std::string> markAndSides = CCCommonUtils::splitString(tile.territory.border, "_");
    const bool isOwn = tile.territory.allianceId == data()->playerInfo.getAllianceId();
    Sprite* container = Sprite::create();
    layers.borders->addChild(container, 0, index);
    for (const Side& side : sides) {
        if (markAndSides.size() < 2 || markAndSides[1].find(side.letter) == std::string::npos) continue;
        addLine(container, isOwn ? "allianceLine_blue.png" : "allianceLine_red.png", DynamicTiledMap::positionOfTile(index), side)
            ->setOpacity(isOwn ? ownOpacity : otherOpacity);
    }
    if (text::toInt(tile.territory.border) == 1) addAllianceName(layers.areaLabels, tile, isOwn);
}

// Changes only this tile's text; the neighbour keeps its own line until it is processed itself.
// One letter replaces another, so the format stays intact and a second call changes nothing.
// Neighbours that are not loaded count as foreign.
void WorldMapView::onHideSameBoard(int index) {
    WorldCityInfo* tile = world()->findTile(index);
    if (!tile) return;
    for (const Side& side : sides) {
        const std::size_t place = tile->territory.border.find(side.letter);
        const WorldCityInfo* neighbour = place == std::string::npos ? nullptr : world()->findTile(index + side.neighbour);
        if (neighbour && neighbour->territory.allianceId == tile->territory.allianceId) tile->territory.border[place] = side.hidden;
    }
}

// Resets the tiles of an area that no longer belongs to anyone. The border must be cleared before
// `drawBorder`, which then only removes what was drawn. The `state` field is kept.
void WorldMapView::updateAAreaInfo(int index, int size) {
    for (const int each : squareAround(index, size)) {
        WorldCityInfo* tile = world()->findTile(each);
        if (!tile) continue;
        TerritoryTileInfo& land = tile->territory;
        land.border.clear();
        land.allianceId.clear();
        land.isArea = land.isOwnArea = land.isActiveArea = false;
        drawBorder(*tile);
    }
}

void WorldMapView::initAAreaBlankInfo(int index, int size, bool flag) {
    constexpr int lastActiveState = 6;
    // The state is read from the middle tile and applied to the whole square: 6 is still active, 7
    // is not.
    const bool isActive = world()->tileAt(index).territory.state <= lastActiveState;
    for (const int each : squareAround(index, size)) {
        TerritoryTileInfo& land = world()->tileAt(each).territory;
        land.isArea = true;
        land.isOwnArea = flag;
        // Where areas overlap, a tile stays active once one of them is active, whereas the
        // ownership flag comes from the latest call. `updateAAreaInfo` clears both.
        land.isActiveArea |= isActive;
    }
}

void WorldMapView::onRefreshAAreaBuilding(int index, int areaState, bool, bool) {
    WorldCityInfo* tile = world()->findTile(index);
    if (!tile) return;
    // The state must be stored first, because the city is created from this tile.
    tile->territory.state = areaState;
    onCreateCity(*tile);
}

// Draws a closed, animated outline of 44 lines, 11 for each side, around the middle tile. It uses
// the same layer and tag as `drawBorder`, so each of the two replaces what the other has drawn for
// this tile.
void WorldMapView::doAddAllianceArea(int index, bool isOwn) {
    constexpr Point down{128, -72}, up{128, 72};
    constexpr int reach = areaSize / 2;
    m_state->layers.borders->removeChildByTag(index);
    Sprite* container = Sprite::create();
    container->setPosition(DynamicTiledMap::positionOfTile(index));
    m_state->layers.borders->addChild(container, 0, index);
    for (int i = -reach; i <= reach; ++i) {
        // `up` and `down` are steps of one tile along the two map axes on the screen. The first
        // edge runs from (-1280, 0) for i = -5 through (-640, 360) to (0, 720) for i = 5, which is
        // the upper left side of the diamond.
        const Point places[] = {up * i - down * reach, up * i + down * reach, down * i + up * reach, down * i - up * reach};
        for (int side = 0; side < 4; ++side)
            addLine(container, "AllianceTerritory_1.png", places[side], sides[side])->runAction(createMarchAni(edgeAnimation, 0, 1));
    }
    addAllianceName(m_state->layers.areaLabels, world()->tileAt(index), isOwn);
}

// Each tile touches four cells and marks one corner in each. Cells shared by several tiles collect
// their corners, so that one image covers them all. For tiles n and n + 2, cell n + 2 gets LeftTop
// from the first and RightBottom from the second, and the combined number selects the image.
void WorldMapView::doAddConflictArea(const std::vector<int>& indices) {
    constexpr int row = WorldController::mapWidth;
    constexpr std::pair<int, int> touchedCorners[] = {{0, TiledFourCell::RightBottom},
                                                      {1 - row, TiledFourCell::LeftBottom},
                                                      {1 + row, TiledFourCell::RightTop},
                                                      {2, TiledFourCell::LeftTop}};
    std::map<int, int> cells;
    for (const int index : indices)
        for (const auto& [step, corner] : touchedCorners) cells[index + step] |= corner;
    for (const auto& [index, corners] : cells)
        m_state->put(CCLoadSprite::createSprite(text::format("range_%d.png", corners)), m_state->layers.borders,
                     DynamicTiledMap::positionOfTile(index), 0, getBatchTag(TerritoryTag, index));
}

// Works as a switch: running particles stop and stopped ones start again. Other nodes of the tile
// are told apart by their tag and left alone.
void WorldMapView::onSAHaAreaParcital(int index) {
    for (Node* node : m_state->tileNodes[index]) {
        auto* particles = node->getTag() == getBatchTag(AreaParticleTag, index) ? dynamic_cast<ParticleSystem*>(node) : nullptr;
        if (particles) particles->isActive() ? particles->stopSystem() : particles->resetSystem();
    }
}

}
