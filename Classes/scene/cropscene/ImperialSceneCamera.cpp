/*
 * Moves the view over the city and aims the arrow at buildings, land and fields. Movements work
 * out a point of the map, a place for it in the window and a scale, and hand them to m_camera,
 * which carries them out. The saved view links several calls: saveCurPos stores it, goBackOldPos
 * returns to it unless the arrow is to be kept, and onMoveToBuild drops it. When the city has been
 * built, showFirst sets the opening view and startGuide then lets the tutorial begin.
 */
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/scene/cropscene/CityCamera.h"
#include "Classes/scene/cropscene/CityViews.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/effects/GuideArrow.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"
#include "Classes/view/popup/store/gold/RechargeACTVCell.h"

// The camera of the city, and the arrow that points at buildings.

namespace game {

namespace {
// Smaller numbers are plots, larger ones are building ids: 105 is looked up as a plot, 408000007
// as a building.
constexpr int firstBuildingId = 1001;
constexpr float closeScale = 1.3f;
constexpr float openingSeconds = 0.35f, openingScale = 0.72f;
// Points of the map that the opening movement brings to the centre of the window.
constexpr Point firstView{1060, 1870}, newPlayersView{1780, 800}, port{1890, 1682};

// Buildings of these types are shown at the camera's wide scale, since closeScale would enlarge
// them too much.
bool isLarge(int type) { return type == FUN_BUILD_CASTLE || type == 408000 || type == FUN_BUILD_WATCHTOWER || type == FUN_BUILD_WALL; }

/// Returns where in the window the camera places its target, as fractions of the window's size. `focus` is a `Focus`.
Point fractionOf(int focus) {
    if (focus == ImperialScene::FocusUpperLeft) return {0.31f, 0.63f};
    if (focus == ImperialScene::FocusCentre || focus == ImperialScene::FocusCentreKeepScale) return {0.5f, 0.5f};
    // Used for FocusLeft and for any value not handled above.
    return {0.31f, 0.55f};
}

// In a window of 1000 × 2000, the share {0.31, 0.63} becomes the point {310, 1260}, counted from
// the lower left corner.
Point inWindow(Point share) {
    const Size window = windowSize();
    return {window.width * share.x, window.height * share.y};
}
}

// Converts only to the space of the layer's parent. That equals the window's as long as the scene
// itself is neither moved nor scaled.
Point ImperialScene::getSceenPt(float x, float y) const { return m_touchLayer->nodeToParentTransform().apply(Point(x, y)); }

float ImperialScene::getTouchLayerScale() const { return m_touchLayer->getScale(); }

void ImperialScene::setUnMoveScence(bool locked) { locked ? m_camera->hold() : m_camera->letGo(); }

// Camera movements

void ImperialScene::onMoveToPos(float x, float y, int focus, float duration, float scale, bool bounded) {
    const bool keepsScale = focus == FocusCentreKeepScale;
    // With FocusCentreKeepScale the caller's scale is ignored.
    if (keepsScale) scale = m_touchLayer->getScale();
    // When the scale is kept, a target at y = 1000 or higher is bounded even if the caller did not
    // ask for it. At y = 999 the caller's flag decides.
    m_camera->show({x, y}, inWindow(fractionOf(focus)), scale, duration, bounded || (keepsScale && y >= 1000));
}

void ImperialScene::onMoveToPosDir(float x, float y, float screenX, float screenY, float duration, bool bounded) {
    m_camera->shift({x, y}, {screenX, screenY}, duration, bounded);
}

Point ImperialScene::getFinalScreenPoint(Point place) const { return m_camera->getFinalPlace(place); }

// The parameter hides the helper function of the same name.
void ImperialScene::redirectView(Point place, Point inWindow, float duration) { m_camera->redirect(place, inWindow, duration); }

void ImperialScene::onMoveToBuild(int typeOrPlot, bool) {
    constexpr int castleForTutorial = 1;
    // The castle stands on plot 0. As 1 is translated, plot 1 itself cannot be reached through
    // this method.
    if (typeOrPlot == castleForTutorial) typeOrPlot = 0;
    // Drop the saved view, so that a screen that closes later does not pull the camera away from
    // this building.
    m_camera->forgetView();
    FunBuild* node = building(buildings()->getMaxLvBuildByType(typeOrPlot));
    // No building of such a type: take the number as a plot, free or occupied.
    if (!node) node = buildingOn(typeOrPlot);
    if (!node) return;
    const Point centre = node->getCentre(), middle = inWindow({0.5f, 0.5f});
    onMoveToPosDir(centre.x, centre.y, middle.x, middle.y, 1, true);
    node->doPlayShadow();
}

void ImperialScene::onMoveToBuildAndOpen(int id, int focus, float duration, bool bounded) {
    const FunBuild* node = id < firstBuildingId ? buildingOn(id) : building(id);
    if (!node) return;
    const Point centre = node->getCentre();
    m_camera->stopGliding();
    onMoveToPos(centre.x, centre.y, focus, duration, isLarge(node->getType()) ? CityCamera::wideScale : closeScale, bounded);
}

void ImperialScene::onMoveToBuildAndPlay(int id, bool keepArrow) {
    const FunBuild* node = id < firstBuildingId ? buildingOn(id) : building(id);
    if (!node) return;
    // Close the ring before the camera leaves the building to which it belongs.
    closeRing();
    m_camera->stopGliding();
    // Use the saved scale, not the one to which the player has just zoomed.
    const Point centre = node->getCentre();
    onMoveToPos(centre.x, centre.y, FocusCentre, 1, m_camera->getSavedScale(), true);
    // Over the castle, the arrow points half the node's height lower: with a height of 400, 200
    // below the top.
    const float lower = node->getType() == FUN_BUILD_CASTLE ? node->getContentSize().height / 2 : 0;
    m_arrow->pointAt(node->getTop() - Point(0, lower), keepArrow);
}

void ImperialScene::onMoveToSpeBuildAndPlay(int specialId, bool keepArrow) {
    // Only the event hall is supported, and only while it is on the map. Other ids do nothing.
    if (specialId != SpeBuild::EventHall || !m_hall) return;
    pointAtPlace(m_hall->getTop(), keepArrow);
}

void ImperialScene::showNextLand() {
    // The map is ordered by block id, so this finds the lowest id that can be cleared.
    const auto next = std::find_if(m_lands.begin(), m_lands.end(), [](const auto& land) { return land.second->canUnlock(); });
    if (next == m_lands.end()) return;
    // The land's sign ends at the upper edge of the area for taps. The land's node is higher, but empty there.
    const SpeBuild& land = *next->second;
    const Rect area = land.getTouchNode()->boundingBox();
    pointAtPlace(land.getOrigin() + Point(area.getMidX(), area.getMaxY()), false);
}

void ImperialScene::pointAtPlace(Point place, bool keepArrow) {
    // The scale of 1 has no effect, because FocusCentreKeepScale replaces it with the present one.
    onMoveToPos(place.x, place.y, FocusCentreKeepScale, 1, 1, true);
    m_arrow->pointAt(place, keepArrow);
}

// Return to the saved view, and the first view of the city

void ImperialScene::saveCurPos(Object*) { m_camera->saveView(); }

void ImperialScene::goBackOldPos(Object*) {
    // The next tap on a plot should act normally, not just close a ring.
    m_lastId = -1;
    // If the arrow is to stay, the camera must stay with it, so the saved view is given up instead
    // of restored.
    m_arrow->isKept() ? m_camera->forgetView() : m_camera->goBack();
}

void ImperialScene::moveMapToPosition(Object* object) {
    if (const auto* place = dynamic_cast<Dictionary*>(object))
        onMoveToPos(static_cast<float>(place->doubleForKey("x")), static_cast<float>(place->doubleForKey("y")), FocusCentre,
                    static_cast<float>(place->doubleForKey("time")), static_cast<float>(place->doubleForKey("scale")), true);
}

/// Called when the city has opened. Lets the tutorial start. If the city opens for the first time after the loading scene, also moves the
/// camera to the first view.
void ImperialScene::showFirst() {
    // The flag is kept outside the scene, so leaving and reopening the city does not repeat the
    // opening movement.
    if (!buildings()->hasEnteredCity) {
        buildings()->hasEnteredCity = true;
        const PlayerInfo& player = data()->playerInfo;
        const bool isNew = player.level == 1 && player.exp == 0;
        const Point place = isNew ? newPlayersView : opensAtPort() ? port : firstView;
        // For a new player the duration is 0, so the view jumps there without a visible movement.
        onMoveToPos(place.x, place.y, FocusCentre, isNew ? 0 : openingSeconds, openingScale, true);
        // Half a second is longer than the 0.35 seconds of the opening movement, so the tutorial
        // starts with the view at rest.
        scheduleOnce(&ImperialScene::startGuide, 0.5f);
    } else {
        startGuide();
    }
    // Take the requested type and clear it, so that it applies to this opening only.
    const int type = std::exchange(buildings()->focusType, 0);
    if (!type) return;
    const int id = buildings()->getMaxLvBuildByType(type);
    // Without such a building, point at a free plot inside the wall, preferably 5. If none is
    // free, the −1 finds no node and nothing moves.
    onMoveToBuildAndPlay(id ? id : findCanBuildTile(5));
}

// Camera and arrow during the tutorial

void ImperialScene::startGuide(float) {
    setUnMoveScence(false);
    // Without a valid place for the city on the world map, neither the tutorial nor the offer is
    // started.
    if (world()->cityPoint.x < 0) return;
    // Without a tutorial, `start` posts "guide_end" at once, and the camera prepares to show a wider view. Cancel that: only the end of a
    // real tutorial should widen the view.
    if (!guide()->start()) m_camera->cancelStepBack();
    if (!guide()->isInTutorial()) RechargeACTVCell::showAtCityStart();
}

void ImperialScene::guideEnd(Object*) { m_camera->stepBack(); }

void ImperialScene::makeCanPlayArrowPoint() {
    constexpr int firstField = 100, lastField = 129;
    constexpr float tourSeconds = 10;
    std::vector<Point> fields;
    for (int number = firstField; number <= lastField; ++number) {
        const FunBuild* node = buildingOn(number);
        if (node && (node->getType() == FUN_BUILD_FOOD || node->getType() == FUN_BUILD_WOOD))
            fields.push_back(node->getTop() + Point(0, 50));
    }
    // Set the timer before the check for fields. Even without any field, stopArrowClick then ends
    // the tutorial step after ten seconds.
    scheduleOnce(&ImperialScene::stopArrowClick, tourSeconds);
    if (fields.empty()) return;
    onMoveToPos(fields.front().x, fields.front().y, FocusCentre, 1, 0.7f, true);
    m_arrow->tour(fields);
}

void ImperialScene::stopArrowClick(float) {
    // Cancel a pending timer, so that a direct call is not followed by a second message.
    unschedule(&ImperialScene::stopArrowClick);
    m_arrow->hide();
    // Reports the step as done, under the name that askAfterEntry compares with the step's
    // "cartoon".
    post("guide_index_change", String::create("fengshou1"));
}

void ImperialScene::checkTileGlow(Object*) {
    const int type = views::buildingOfQuest();
    // Remove the old glow before the checks below, so that it also disappears when there is no
    // building to highlight.
    m_glowNode->removeAllChildren();
    if (!type) return;
    const int id = buildings()->getMaxLvBuildByType(type);
    // An existing building gives its plot: 408000007 gives 7. Otherwise a free plot near the
    // suggested one is sought; if there is none, −1 fails the next check.
    const int number = id ? id % 1000 : findCanBuildTile(views::plotOfQuest());
    if (!plot(number)) return;
    // All eight particle effects lie at the same point, offset from the plot's position, and
    // together form one highlight.
    for (int i = 1; i <= 8; ++i)
        m_glowNode->addChild(
            ParticleController::createParticle("GuideRegional_" + std::to_string(i), plot(number)->getPosition() + Point(130, 65)));
}

}
