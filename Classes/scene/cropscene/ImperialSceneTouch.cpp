#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/scene/cropscene/buildings/FunBuild.h"
#include "Classes/scene/cropscene/buildings/FunBuildBtnsView.h"
#include "Classes/scene/cropscene/life/Animal.h"
#include "Classes/scene/cropscene/places/SpeBuild.h"
#include "Classes/scene/cropscene/places/SpeBuildBtnsView.h"
#include "Classes/view/hud/UIComponent.h"

// Taps on the city. The camera passes on the touches that neither scroll nor zoom.

namespace game {

namespace {
const std::map<int, const char*> s_sounds{
    {400000, "city_castle"},     {402000, "city_embassy"},    {403000, "city_college"}, {404000, "city_depot"}, {407000, "city_hall"},
    {410000, "city_military"},   {411000, "city_hospital"},   {412000, "city_mithril"}, {413000, "city_farm"},  {414000, "city_iron"},
    {415000, "city_wood"},       {417000, "city_watchtower"}, {418000, "city_turret"},  {419000, "city_walls"}, {423000, "city_barrack"},
    {424000, "city_stable"},     {425000, "city_range"},      {426000, "city_chariot"}, {427000, "city_drill"}, {428000, "city_wishing"},
    {429000, "city_blacksmith"},
};
}

bool ImperialScene::isDeaf() const { return !m_isTouchEnabled || m_topLayer->getChildrenCount() > 0; }

void ImperialScene::onSingleTouchBegin(Touch* touch) {
    m_hasTouchBegun = !isDeaf();
    if (!m_hasTouchBegun) return;
    if (FunBuild* pressed = buildingOn(m_pressedPlot)) pressed->doStopShadow();
    m_pressedPlot = -1;
    // The touch may be inside several plots. Choose the plot that was drawn last, because it is in front; a sign above a building is in
    // front of all plots.
    int highest = -1;
    for (int number = 0; number < static_cast<int>(m_plots.size()); ++number) {
        FunBuild* node = buildingOn(number);
        if (!node) continue;
        const int height = node->isOnSign(touch) ? INT_MAX : plot(number)->getOrderOfArrival();
        if (height <= highest || !node->ccTouchBegan(touch)) continue;
        highest = height;
        m_pressedPlot = number;
    }
    if (m_pressedPlot < 0 || buildings()->isMoving) m_lastId = -1;
}

bool ImperialScene::onBeginScroll(Point) {
    m_hasTouchBegun = false;
    return true;
}

void ImperialScene::onBeginZoom(Point, Point) { m_hasTouchBegun = false; }

void ImperialScene::onSingleTouchEnd(Touch* touch) {
    // Ignore a touch whose beginning the city did not handle: `m_pressedPlot` still belongs to an earlier touch.
    if (!std::exchange(m_hasTouchBegun, false) || isDeaf()) return;
    m_isTouchEnabled = false;
    scheduleOnce(&ImperialScene::unLockTouch, 0.5f);
    // A second tap on a building only closes its ring, even if a page has covered the city in between. If the ring is already closed, the
    // tap opens it again.
    if (const int open = m_ring->getOpenId(); open && !buildings()->isMoving)
        m_lastId = open % 1000;
    else if (!m_ring->isVisible() && !m_speRing->isVisible())
        m_lastId = -1;
    m_ring->doHide();
    m_speRing->doHide();
    if (m_pressedPlot >= 0)
        tapPlot(touch);
    else if (!buildings()->isMoving)
        tapElsewhere(touch);
    scheduleOnce(&ImperialScene::canSingleTouch, 0.2f);
}

void ImperialScene::tapPlot(Touch* touch) {
    if (m_pressedPlot == m_lastId) {
        m_lastId = -1;
        return;
    }
    m_lastId = m_pressedPlot;
    if (m_isTouchLocked) return;
    m_isTouchLocked = true;
    if (FunBuild* node = buildingOn(m_pressedPlot)) node->ccTouchEnded(touch);
}

void ImperialScene::tapElsewhere(Touch* touch) {
    std::vector<CityNode*> places;
    for (const auto& [number, animal] : m_animals) places.push_back(animal);
    for (const auto& [id, land] : m_lands) places.push_back(land);
    places.insert(places.end(), {m_flags[0].get(), m_flags[1].get(), m_hall.get()});
    for (CityNode* place : places)
        if (place && place->ccTouchBegan(touch)) return place->ccTouchEnded(touch);
    if (isTouchInside(m_desNode1, touch)) {
        playTapSound();
        CCCommonUtils::showHelpShiftFAQ();
    } else if (UIComponent::exists() && !isTouchInside(m_FountainTouchNode, touch)) {
        hud()->onClickEffShow(touch->getLocation());
    }
}

void ImperialScene::unLockTouch(float) { m_isTouchEnabled = true; }

void ImperialScene::canSingleTouch(float) { m_isTouchLocked = false; }

void ImperialScene::onShowBtnsView(float x, float y, int buildingId) {
    const auto sound = s_sounds.find(buildingId / 1000);
    playSound(sound == s_sounds.end() ? "city_building" : sound->second);
    m_ring->setPosition(x, y);
    m_ring->doShow(buildingId);
}

float ImperialScene::getRingWidth() const { return m_ring->getWidth(); }

void ImperialScene::onShowSpeBtnsView(float x, float y, int specialId) {
    if (m_speRing->isVisible() && m_speRing->getBuildId() == specialId) return m_speRing->doHide();
    m_speRing->setPosition(x, y);
    m_speRing->doShow(specialId);
}

}
