/*
 * Moves the view over the world map, changes between kingdoms and asks the server for tiles. Jumps
 * go through gotoTilePoint, which places the viewport, updates the coordinates in the HUD and
 * makes sure that needed tiles are requested. A change of kingdom first discards the marches and
 * tiles of the old one, because both are kept in shared state. The remaining functions adapt the
 * display to the view: the arrow to the player's city, and the visibility of objects, labels and
 * notices.
 */
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/quests/QuestController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/request/world.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapState.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/world/ChangeServerCover.h"
#include "Classes/view/transition/SceneTransition.h"

namespace game {

namespace {
constexpr Color4 foreignShade{0, 0, 0, 80};
constexpr float pointsInAMile = 100, glideTime = 1;
constexpr int guidedRequest = 3070470;

// Judges a child by its position alone, not by its size. Callers therefore pass an area larger
// than the window, or pictures at the edge would vanish while partly in view.
void showOnlyInside(const Node* layer, const Rect& area) {
    for (Node* child : layer->getChildren()) child->setVisible(area.containsPoint(child->getPosition()));
}
}

// Movement of the view

void WorldMapView::gotoTilePoint(Point point, bool force) {
    DynamicTiledMap* map = m_state->map;
    // Cleared before the move so that the check below can tell whether a request was sent during
    // it. A second request is then avoided.
    map->isRequestSent = false;
    // Stops what the viewport still has scheduled, which could otherwise move the view away from
    // the new place.
    m_state->viewport->unscheduleAll();
    const Point middle(windowSize().width / 2, windowSize().height / 2);
    m_state->viewport->updatePosition(middle - DynamicTiledMap::getViewPointByNewViewPoint(point) * map->getScale());
    showCoordinates(point);
    // A tile or march that is waiting to be shown needs an answer from the server even if the view
    // hardly moves.
    const bool needsAnswer = force || world()->pendingTargetTile != -1 || !world()->pendingMarchUuid.empty();
    if (needsAnswer && !map->isRequestSent) map->updateDynamicMap(DynamicTiledMap::lastCentre);
    map->isRequestSent = false;
}

void WorldMapView::gotoTilePoint(Point point, int kingdom, bool force) {
    const bool isElsewhere = kingdom != data()->playerInfo.currentServerId;
    if (isElsewhere) doChangeServer(kingdom);
    // After a change of kingdom the tiles have been cleared, so they must be requested even
    // without `force`.
    gotoTilePoint(point, force || isElsewhere);
}

void WorldMapView::goHome(bool force) { gotoTilePoint(world()->cityPoint, data()->playerInfo.serverId, force); }

// Jumps to the goal first, which updates the coordinates and lets tiles be requested for it, then
// puts the map back and slides it there within glideTime.
void WorldMapView::glideTo(int index) {
    const Point from = m_state->map->getPosition();
    gotoTilePoint(WorldController::getPointByIndex(index), false);
    const Point to = m_state->map->getPosition();
    // Names the base class to bypass DynamicTiledMap's own setPosition for this step back.
    m_state->map->TiledMap::setPosition(from);
    m_state->map->runAction(MoveTo::create(glideTime, to));
}

void WorldMapView::onCityMoveCallback(Object* index) {
    const auto* value = dynamic_cast<Value*>(index);
    if (!value) return;
    watchtower()->enemies.clear();
    // Must be set before goHome, which reads it.
    world()->cityPoint = WorldController::getPointByIndex(value->intValue());
    goHome();
}

void WorldMapView::onWorldLeave() {
    if (SceneTransition::isUnderWay()) return;
    if (!data()->playerInfo.uid.empty()) request::leaveWorld();
    scenes()->gotoSceneById(SCENE_ID_CITY, false, true, -1);
}

// Goes back one step per call: closes the popup of a tile, else the other popups together with the
// following of a march, and leaves the world only if none is open.
void WorldMapView::onPopupViewClear() {
    if (getTilePopup()) {
        removeWorldPopup(-1);
        return;
    }
    if (!m_state->layers.popups->getChildrenCount()) return onWorldLeave();
    m_state->layers.popups->removeAllChildren();
    followedMarch.clear();
}

// Change to another kingdom

void WorldMapView::doChangeServer(int kingdom) {
    // Set first, because isInSelfServer and doAddCover below depend on it.
    data()->playerInfo.currentServerId = kingdom;
    popups()->addPopupView(ChangeServerCover::create(kingdom));
    m_state->layers.tilePopups->removeAllChildren();
    removeTouchEffect();
    // doClearAllMarch returns without doing anything unless this is set.
    clearOnNextFrame = true;
    doClearAllMarch();
    clearTiles();
    // Tiles still waiting here belong to the old kingdom and must not appear in the new one.
    m_state->pendingTiles.clear();
    world()->tiles.clear();
    doAddCover();
    if (!data()->playerInfo.isInSelfServer()) {
        if (UIComponent::exists()) hud()->updateServerText(kingdom);
        return;
    }
    // Register for notifications again: while the player viewed another kingdom, the server may have stopped sending those of the player's
    // own.
    request::enterWorld();
    WorldController::sendClientPushRequest(PushIncomingMarches);
}

void WorldMapView::doAddCover() {
    // Remove the old cover first, so that shades do not add up and darken the map.
    doRemoveCover();
    if (!data()->playerInfo.isInSelfServer()) m_state->layers.cover->addChild(ColorLayer::create(foreignShade));
}

void WorldMapView::doRemoveCover() { m_state->layers.cover->removeAllChildren(); }

// Requests for tiles

bool WorldMapView::askForTiles(int kingdom, int index) {
    if (data()->playerInfo.uid.empty() || !guide()->worldCameraFollow) return false;
    m_state->requestTime = static_cast<int>(clock::now());
    quests()->resetTileIndex();
    request::tilesAround(kingdom, index, m_state->requestTime, isLookingForMonster() ? guidedRequest : 0);
    return true;
}

// Several calls during the pause lead to a single request, since one that is scheduled already is
// not scheduled again. The delay is what is left of the pause that askForTilesAgain begins.
void WorldMapView::askForTilesSoon() {
    if (!isScheduled(&WorldMapView::askForTilesAgain))
        scheduleOnce(&WorldMapView::askForTilesAgain, m_state->pauseAfterTiles.secondsLeft());
}

void WorldMapView::askForTilesAgain(float) {
    m_state->pauseAfterTiles.begin();
    m_state->map->updateDynamicMap(DynamicTiledMap::lastCentre);
}

void WorldMapView::enterAgain() {
    clearOnNextFrame = true;
    doClearAllMarch();
    doAddCover();
    if (UIComponent::exists()) hud()->setSerchCoordState();
    request::enterWorld();
    m_state->map->updateDynamicMap(DynamicTiledMap::lastCentre);
}

bool WorldMapView::isLookingForMonster() {
    const std::string& step = guide()->getCurrentId();
    return step == "3070311" || step == "3070312" || step == "3070460" || step == "3070470";
}

// Changes no label itself; it asks for the tiles around the current centre again.
void WorldMapView::updateSelfName() { m_state->map->updateDynamicMap(DynamicTiledMap::lastCentre); }

// Display of coordinates, and of the direction to the player's city

Point WorldMapView::getViewCenterTilePoint() const {
    return DynamicTiledMap::getNewViewPointByViewPoint(m_state->viewport->getCurrentCenterGridPoint());
}

void WorldMapView::showCoordinates(Point point) {
    if (!UIComponent::exists()) return;
    hud()->m_xCoordText->setString(CC_ITOA(point.x));
    hud()->m_yCoordText->setString(CC_ITOA(point.y));
    hud()->m_zCoordText->setString(CC_ITOA(data()->playerInfo.currentServerId));
    hud()->setSerchCoordState();
}

void WorldMapView::updateDirection() {
    if (!UIComponent::exists() || !m_state->viewport) return;
    const Point city = DynamicTiledMap::getViewPointByNewViewPoint(world()->cityPoint);
    const Point centre = m_state->viewport->getCurrentCenterGridPoint(), way = centre - city;
    // The arrow is needed only if the city is more than half a window away from the centre in
    // either direction.
    const bool isFar = std::abs(way.x) > windowSize().width / 2 || std::abs(way.y) > windowSize().height / 2;
    const float rotation = 180 - CCMathUtils::getAngle(city, centre);
    hud()->m_directionNode->setVisible(isFar && data()->playerInfo.isInSelfServer());
    hud()->m_directionNode->setRotation(rotation);
    // Undo the arrow's rotation for the text in its middle, which shows the distance and must stay upright.
    hud()->m_directionLabel->setRotation(-rotation);
    // A distance of 1250 points is shown as 12, as the fraction is cut off.
    hud()->m_directionLabel->setString(CC_ITOA(static_cast<int>(way.length() / pointsInAMile)) + lang(texts::kilometres));
}

void WorldMapView::hideWhatIsOffScreen() {
    if (!m_state->viewport) return;
    const Size margin = DynamicTiledMap::tileSize;
    // The window plus one tile on each side, converted to the map's coordinates. With the map at x
    // = -500 and a scale of 1, the left edge is 500 less the width of a tile. moveMarch uses the
    // same rectangle to hide distant marches, so it must be renewed when the map moves.
    m_state->nearWindow =
        m_state->map->nodeToParentTransform().inverted().apply(Rect({-margin.width, -margin.height}, windowSize() + margin * 2));
    showOnlyInside(m_state->layers.unbatched, m_state->nearWindow);
    showOnlyInside(m_state->layers.texts, m_state->nearWindow);
}

// Labels are hidden by passing an empty rectangle.
void WorldMapView::onShowAAreaLb(bool show) { showOnlyInside(m_state->layers.areaLabels, show ? m_state->nearWindow : Rect()); }

void WorldMapView::doGUIUpdate(bool show) {
    if (UIComponent::exists()) hud()->setVisible(show);
    updateDirection();
}

void WorldMapView::doGUIShow(Object*) {
    // One popup may close while others are open or waiting to return; the notices stay hidden
    // until neither is the case.
    if (!popups()->getCurrViewCount() && !popups()->getGoBackViewCount()) m_state->layers.notices->setVisible(true);
}

void WorldMapView::doGUIHide(Object*) { m_state->layers.notices->setVisible(false); }

}
