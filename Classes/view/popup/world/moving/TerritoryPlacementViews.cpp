/*
 * Lets the player drag the frame of a new alliance building over the world map and sends the
 * command that places it. The shared base positions the frame, marks the tiles beneath it and
 * enables the confirm button when they are free; the three subclasses supply the picture, the rule
 * for the land and the command. Dragging moves the frame, reDraw turns its position into
 * m_tilePos, and doBuy sends that tile. reDraw uses m_moveBtn, so finish has to make the buttons
 * before a redraw.
 */
#include "Classes/view/popup/world/moving/TerritoryPlacementViews.h"

#include "Classes/Ext/GUI/titleRow.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/world/TerritoryCommands.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/net/CommandBase.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/view/popup/world/mapViews.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr Size buttonSize{160, 70};
constexpr int fortressPictures = 44996, markOpacity = 200;

bool isOwnActiveLand(const TerritoryTileInfo& land) { return land.isArea && land.isOwnArea && land.isActiveArea; }
}

bool TerritoryPlacementView::begin(int index, bool isLarge) {
    if (!initFrame(isLarge ? fourTiles : DynamicTiledMap::tileSize)) return false;
    m_isLarge = isLarge;
    m_sideMargin = isLarge ? 0 : DynamicTiledMap::tileSize.width / 2;
    // The offsets are added before the conversion, so they scale with the map. For a small
    // building the -72 cancels the 72 that reDraw adds, when map and frame have the same scale.
    const Point offset = isLarge ? Point(-384, -144) : Point(-128, -72);
    m_moveNode->setPosition(getMapNode()->convertToWorldSpace(DynamicTiledMap::positionOfTile(index) + offset));
    return true;
}

bool TerritoryPlacementView::finish() {
    const Point middle(m_moveNode->getContentSize().width / 2, m_isLarge ? -30 : -50), apart(m_isLarge ? 95 : 88, 0);
    placePlate(m_controls, "technology_11.png", middle, {380, 90});
    m_cancelBtn = addButton("btn_yellow.png", buttonSize, middle - apart);
    m_cancelBtn->addTarget(this, &TerritoryPlacementView::onCancelClick, ControlEventTouchUpInside);
    m_moveBtn = addButton("btn_gold.png", buttonSize, middle + apart);
    m_moveBtn->addTarget(this, &TerritoryPlacementView::onConfirmBtnClick, ControlEventTouchUpInside);
    setRowOfTitles({{m_cancelBtn, lang(texts::cancelButton)}, {m_moveBtn, lang(texts::placeBuildingHere)}});
    refreshShowNode(false);
    return true;
}

void TerritoryPlacementView::ccTouchMoved(Touch* touch) {
    if (!m_touchInFrame) return;
    // Adds the whole movement since the touch began to the starting position: a touch that went
    // from (100, 100) to (130, 90) puts the frame 30 to the right of m_touchBeginPos and 10 below
    // it.
    m_moveNode->setPosition(m_touchBeginPos + touch->getLocation() - touch->getStartLocation());
    refreshShowNode(true);
}

void TerritoryPlacementView::reDraw() {
    if (!getMapNode()) return;
    m_drawNode->removeAllChildren();
    // The reference point is half the frame's width across and 72 units up, scaled with the frame.
    // It picks the front tile, whose index is the one sent even for a large building.
    const Point front = m_moveNode->getPosition() + Point(m_moveNode->getContentSize().width / 2, 72) * m_moveNode->getScale();
    m_tilePos = DynamicTiledMap::getTilePointByViewPoint(getMapNode()->convertToNodeSpace(front));
    // The rows of the tiled map are staggered, so calculate the neighbours in world coordinates.
    const Point place = DynamicTiledMap::getNewViewPointByTilePoint(m_tilePos);
    std::vector<Point> steps{Point()};
    // A large building also covers the two tiles diagonally behind the front one and the tile
    // beyond them, which makes a diamond: from (10, 10) these are (9, 9), (11, 9) and (10, 8).
    if (m_isLarge) steps.insert(steps.end(), {Point(-1, -1), Point(1, -1), Point(0, -2)});
    bool isValid = true;
    for (const Point step : steps) {
        const Point cell = DynamicTiledMap::getTilePointByNewViewPoint(place + step);
        addMark(cell, isCanRelocationTile(cell));
        // There is no early exit on a bad tile, because the remaining tiles still need their
        // marks. One bad tile is enough to disable the button.
        isValid &= isCanRelocationTile(cell);
    }
    m_moveBtn->setEnabled(isValid);
}

bool TerritoryPlacementView::isCanRelocationTile(Point cell) const {
    // The bounds come first, because a frame dragged past the edge of the map gives cells that
    // must not reach tileAt.
    if (cell.x < 0 || cell.x >= DynamicTiledMap::columns || cell.y < 0 || cell.y >= DynamicTiledMap::rows) return false;
    const WorldCityInfo& tile = world()->tileAt(DynamicTiledMap::indexOfCell(cell));
    return tile.type == OriginTile && tile.terrainType != "stop" && tile.terrainType != "neutrally" && allows(tile.territory);
}

void TerritoryPlacementView::addMark(Point cell, bool isValid) {
    const Point position = getMapNode()->convertToWorldSpace(DynamicTiledMap::positionOfTile(DynamicTiledMap::indexOfCell(cell)));
    Sprite* mark = placeSprite(m_drawNode, isValid ? "084.png" : "085.png", position);
    mark->setOpacity(markOpacity);
    mark->setScale(0.95f * getMapNode()->getScale());
    // Fades from 200 to 50 and back in two seconds. Ending at the starting opacity avoids a jump
    // when it repeats.
    mark->runAction(RepeatForever::create(Sequence::create(FadeTo::create(1, 50), FadeTo::create(1, markOpacity))));
}

void TerritoryPlacementView::doBuy() {
    // The place is not tested again here; this relies on reDraw having disabled the button over a
    // bad place.
    newCommand(DynamicTiledMap::indexOfCell(m_tilePos))->sendAndRelease(Outcome().blocking());
    closeSelf();
}

// Placing a fortress

bool AllianceAreaPopupView::init(const std::string& uid, int index) {
    if (!begin(index, true)) return false;
    m_uid = uid;
    drawQuarters(1, false, fortressPictures);
    for (const Point place : {Point(198, 223), Point(266, 187), Point(334, 221)})
        placeSprite(m_moveNode, "1212.png", place)->setScale(0.18f);
    return finish();
}

// A fortress needs land that belongs to no alliance and no area, unlike a turret or mine, which
// need an active area of the player's side.
bool AllianceAreaPopupView::allows(const TerritoryTileInfo& land) const { return land.allianceId.empty() && !land.isArea; }
CommandBase* AllianceAreaPopupView::newCommand(int point) const { return new WorldAllianceAreaCreateCommand(point, m_uid); }

// Placing a turret

bool ZDAddTowerPopup::init(const std::string& uid, int index) {
    if (!begin(index, false)) return false;
    m_uid = uid;
    // With the anchor in the corner, position zero lines the picture up with the frame's own
    // corner.
    placeSprite(m_moveNode, "0020.png", {})->setAnchorPoint(0, 0);
    return finish();
}

bool ZDAddTowerPopup::allows(const TerritoryTileInfo& land) const { return isOwnActiveLand(land) && land.border.empty(); }
CommandBase* ZDAddTowerPopup::newCommand(int point) const { return new WorldTowerCreateCommand(point, m_uid); }

// Placing a mine

bool SuperMinePopupView::init(int resourceType, int index) {
    if (!begin(index, true)) return false;
    m_resourceType = resourceType;
    // The picture numbers do not follow the order of the types: type 3 takes 44992, while 4 or
    // another value falls through to 44993.
    drawQuarters(1, false, resourceType == 1 ? 44995 : resourceType == 2 ? 44994 : resourceType == 3 ? 44992 : 44993);
    return finish();
}

bool SuperMinePopupView::allows(const TerritoryTileInfo& land) const {
    // An empty alliance ID is accepted too, but isOwnActiveLand must hold in both cases.
    return (land.allianceId.empty() || land.allianceId == player().getAllianceId()) && isOwnActiveLand(land);
}

CommandBase* SuperMinePopupView::newCommand(int point) const { return new WorldTerritoryResCreateCommand(point, m_resourceType); }

}
