#include "Classes/scene/cropscene/CityCamera.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"

namespace game {

namespace {
constexpr float firstScale = 0.82f, largestScale = 1.5f, padScale = 0.6f;

}

CityCamera* CityCamera::create(Node* map) { return initialised(new CityCamera, map); }

bool CityCamera::init(Node* map) {
    if (!HFViewport::init()) return false;
    m_map = map;
    const Size size = map->getContentSize();
    setViewPortTarget(map);
    setSceneSize(static_cast<int>(size.width), static_cast<int>(size.height));
    setWorldBound({{0, 0}, size});
    setZoomLimitationMax(largestScale);
    setZoomLimitationMin(CCCommonUtils::isAdriodPad() ? padScale : getMinZoom());
    const auto& view = buildings()->cityView;
    map->setScale(buildings()->hasEnteredCity ? view.scale : firstScale);
    updatePosition(Point(static_cast<float>(view.x), static_cast<float>(view.y)));
    return true;
}

void CityCamera::onExit() {
    unschedule(&CityCamera::arrive);
    unschedule(&CityCamera::widen);
    unschedule(&CityCamera::endStepBack);
    m_goal.reset();
    HFViewport::onExit();
}

void CityCamera::rememberView() const {
    auto& view = buildings()->cityView;
    view.scale = m_map->getScale();
    view.x = static_cast<int>(m_map->getPositionX());
    view.y = static_cast<int>(m_map->getPositionY());
}

// Camera movements

void CityCamera::show(Point place, Point inWindow, float scale, float seconds, bool bounded) {
    if (m_isSteppingBack) scale = wideScale;
    glideTo(inWindow - place * scale, scale, seconds, bounded);
}

void CityCamera::shift(Point place, Point inWindow, float seconds, bool bounded) {
    const float scale = m_map->getScale();
    glideTo(inWindow - place * scale, scale, seconds, bounded);
}

void CityCamera::glideTo(Point position, float scale, float seconds, bool bounded) {
    if (seconds > 0 && isHeld()) return;
    unscheduleAll();
    const View before = viewNow();
    // The map's bounds depend on the scale, so set the final scale before calculating the final position.
    m_map->setScale(scale);
    updatePosition(position, false, 0, bounded);
    if (seconds <= 0) return;
    m_goal = viewNow();
    m_map->setScale(before.scale);
    m_map->setPosition(before.position);
    m_map->runAction(MoveTo::create(seconds, m_goal->position));
    if (scale != before.scale) m_map->runAction(ScaleTo::create(seconds, scale));
    hold();
    scheduleOnce(&CityCamera::arrive, seconds + 0.1f);
}

void CityCamera::stopGliding() {
    if (!m_goal) return;
    unschedule(&CityCamera::arrive);
    m_map->stopAllActions();
    arrive(0);
}

void CityCamera::redirect(Point place, Point inWindow, float seconds) {
    const float scale = m_goal.value_or(viewNow()).scale;
    stopGliding();
    glideTo(inWindow - place * scale, scale, seconds, false);
}

Point CityCamera::getFinalPlace(Point place) const {
    const View view = m_goal.value_or(viewNow());
    return view.position + place * view.scale;
}

void CityCamera::arrive(float) {
    m_goal.reset();
    letGo();
    setCurZoomScale(m_map->getScale());
}

// Return to the saved view

void CityCamera::saveView() {
    m_saved = m_goal.value_or(viewNow());
    m_isSaved = true;
}

void CityCamera::goBack() {
    constexpr float seconds = 0.15f;
    if (!std::exchange(m_isSaved, false)) return;
    // Do nothing if the camera still shows the saved view. That view may reach beyond the map's edge, to make room for a ring of buttons.
    // The movement below would pull it back to the edge.
    if (!isHeld() && m_map->getPosition() == m_saved.position && m_map->getScale() == m_saved.scale) return;
    // Stop a movement that is still in progress. For example, the player may have closed a screen while the city was making room for it.
    m_map->stopAllActions();
    letGo();
    glideTo(m_saved.position, m_saved.scale, seconds, true);
}

// Wider view after the end of the tutorial

void CityCamera::stepBack() {
    m_isSteppingBack = true;
    scheduleOnce(&CityCamera::widen, 0.5f);
    scheduleOnce(&CityCamera::endStepBack, 2);
}

void CityCamera::widen(float) {
    const Size window = windowSize();
    const Point middle(window.width / 2, window.height / 2);
    show(m_map->convertToNodeSpace(middle), middle, wideScale, 0.5f, true);
}

void CityCamera::endStepBack(float) { m_isSteppingBack = false; }

void CityCamera::cancelStepBack() {
    unschedule(&CityCamera::widen);
    m_isSteppingBack = false;
}

}
