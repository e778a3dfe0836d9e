/*
 * Runs the weather above the city. `init` builds the nodes that fit the city's style and picks the
 * first weather, and `tick` then drives the rest: time of day, changes of weather and the fire.
 * Sun, rain and snow hang on this node and keep their place in the window, while clouds, bird and
 * fire are added to the map and move with the camera. `m_isDay` and `m_isRaining` together decide
 * whether the sun may appear.
 */
#include "Classes/scene/cropscene/life/CityAir.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/scene/cropscene/life/EagleCCB.h"
#include "engine/run/Calendar.h"

namespace game {

namespace {
// Both hours belong to the day, which therefore lasts from 6:00 to 17:59 local time.
constexpr int firstHour = 6, lastHour = 17;
constexpr int firstChange = 70, changeEvery = 80;
constexpr int dryStyle = 1, rainyStyle = 2, snowFlakes = 60;
// Shorter than the 80 ticks between two changes of weather, so a shower is over before the next
// change.
constexpr float rainSeconds = 65;
constexpr Point sunOnMap{3570, 2040};
enum Order { FireOrder = 2005, CloudOrder = 2010, BirdOrder = 2011 };

struct Cloud {
    Point from;
    float scale, seconds;
};
// `seconds` is the time for the full way of `cloudWay`, so a cloud with a smaller value moves
// faster.
constexpr Cloud clouds[] = {{{-700, 2300}, 1.5f, 110}, {{-700, 1300}, 1.1f, 85}, {{-700, 500}, 1.8f, 140}};
constexpr float cloudWay = 4400;

constexpr Point burningSpots[] = {{752, 2030}, {1190, 1965}, {1280, 2200}, {1455, 2345},
                                  {660, 1515}, {1043, 1705}, {1800, 2070}, {2150, 1335}};
constexpr Point brokenWall{1376, 1395};

int hourNow() { return calendar::local(clock::seconds()).tm_hour; }

void addParticles(Node* parent, const char* name, std::initializer_list<int> numbers, Point at = {}) {
    for (int number : numbers) parent->addChild(ParticleController::createParticle(name + std::to_string(number), at));
}
}

CityAir* CityAir::create(Node* map) { return initialised(new CityAir, map); }

bool CityAir::init(Node* map) {
    m_map = map;
    const Size window = windowSize();
    m_sunNode = Node::create();
    m_sunNode->setPosition(window.width + 50, window.height - 50);
    addChild(m_sunNode);
    // Any style other than the dry and the rainy one gets snow. Only the rainy style creates
    // `m_rainNode`.
    const int style = data()->cityStyle;
    if (style == rainyStyle) {
        m_rainNode = Node::create();
        m_rainNode->setPosition(window.width / 2, window.height);
        addChild(m_rainNode);
    } else if (style != dryStyle) {
        addChild(ParticleController::createParticle("snow", {window.width / 2 - 50, window.height + 10}, snowFlakes));
    }
    // Needs `m_sunNode`, which `hideSun` empties at night, and must run before the first weather
    // is chosen, because `showSunshine` reads `m_isDay`.
    checkDayTime();
    addClouds();
    map->addChild(EagleCCB::create(), BirdOrder);
    if (data()->getRand(0, 10) <= 4)
        showRain();
    else
        showSunshine();
    return true;
}

void CityAir::addClouds() {
    for (const Cloud& cloud : clouds) {
        Sprite* shadow = CCLoadSprite::createSprite("cloud_shadow.png");
        shadow->setScale(cloud.scale * 3);
        shadow->setPosition(cloud.from + Point(static_cast<float>(data()->getRand(0, static_cast<int>(cloudWay))), 0));
        // The first trip starts at a random point, so its time is shortened to keep the cloud's
        // usual speed. A start 1100 along the way of the first cloud leaves 3300 of 4400, which
        // takes 0.75 * 110 = 82.5 s.
        const float rest = (cloud.from.x + cloudWay - shadow->getPositionX()) / cloudWay * cloud.seconds;
        const Point end = cloud.from + Point(cloudWay, 0);
        Action* again = RepeatForever::create(Sequence::create(Place::create(cloud.from), MoveTo::create(cloud.seconds, end)));
        shadow->runAction(Sequence::create(MoveTo::create(rest, end), again));
        m_map->addChild(shadow, CloudOrder);
    }
}

void CityAir::checkDayTime() {
    const int hour = hourNow();
    changeDayOrNight(hour >= firstHour && hour <= lastHour);
}

/// Hides the sunshine at nightfall. In the morning, it returns only with the next change of the weather.
void CityAir::changeDayOrNight(bool isDay) {
    if (m_isDay && !isDay) hideSun();
    m_isDay = isDay;
}

void CityAir::tick() {
    ++m_ticks;
    checkDayTime();
    // The weather changes at ticks 80, 160, 240 and so on. Rain is possible at every second
    // change, such as 160 and 320, and the others ask for sunshine.
    if (m_ticks > firstChange && m_ticks % changeEvery == 0) {
        if (m_ticks % (2 * changeEvery) == 0 && data()->getRand(0, 10) <= 8)
            showRain();
        else
            showSunshine();
    }
    setBurning(world()->getTime() < data()->cityFireTime);
}

// Sunshine and rain

void CityAir::showSunshine() {
    if (!m_isDay || m_isRaining) return;
    // Removes flares that are still there, so that repeated sunshine does not stack them.
    hideSun();
    addParticles(m_sunNode, "OpticalFlares_", {4, 1, 3, 5});
    // The angle is renewed 24 times a second because the camera can move the map at any time.
    schedule(&CityAir::setSunAngle, 1.0f / 24);
}

void CityAir::hideSun() {
    m_sunNode->removeAllChildren();
    unschedule(&CityAir::setSunAngle);
}

/// Turns the sun's rays according to the city's position in the window.
void CityAir::setSunAngle(float) {
    constexpr float degrees = 57.29578f;
    const Size window = windowSize();
    // Gives the sun's place on the map in the coordinates of the map's parent, so scrolling and
    // zooming change the angle.
    const Point sun = m_map->nodeToParentTransform().apply(sunOnMap);
    const float now = std::atan2(sun.x - window.width / 2, sun.y) * degrees;
    const float right = std::atan2(sunOnMap.x - window.width / 2, window.height) * degrees;
    const float left = std::atan2(window.width / 2, sunOnMap.y) * degrees;
    // Maps the angle linearly to the rotation: `left` gives 30 degrees, `right` gives 70, and
    // halfway between them gives 50.
    m_sunNode->setRotation(30 + 40 * (now - left) / (right - left));
}

void CityAir::showRain() {
    // Without a rain node, a request for rain turns into sunshine.
    if (!m_rainNode) return showSunshine();
    m_isRaining = true;
    hideSun();
    m_rainNode->removeAllChildren();
    addParticles(m_rainNode, "rain_", {1, 2, 3});
    scheduleOnce(&CityAir::clearDrop, rainSeconds);
}

void CityAir::clearDrop(float) {
    // The sun is not brought back here. It can return with the next change of weather, now that
    // the flag no longer blocks it.
    m_isRaining = false;
    m_rainNode->removeAllChildren();
}

// Smoke and flames after a lost defence

void CityAir::setBurning(bool burning) {
    // Called on each tick, so it acts only when the state changes. `m_fire` itself records whether
    // the city burns.
    if (burning == (m_fire != nullptr)) return;
    if (burning) return addDefenseFailEffect();
    m_fire->removeFromParent();
    m_fire = nullptr;
}

void CityAir::addDefenseFailEffect() {
    // The wall and all flames are children of this one node, so removing it clears the whole
    // effect.
    m_fire = Node::create();
    m_map->addChild(m_fire, FireOrder);
    Sprite* wall = CCLoadSprite::createSprite("wallbroken.png");
    wall->setPosition(brokenWall);
    m_fire->addChild(wall);
    for (Point spot : burningSpots) addParticles(m_fire, "gongcheng_fire_", {1, 2, 3, 4}, spot);
}

}
