#include "Classes/controller/world/WorldController.h"

#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/TimerController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/TimeUpMarchProcesser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/rules/amounts.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"
#include "engine/run/Scheduler.h"

namespace game {

namespace {
constexpr double firstMilliseconds = 1e10;

WorldController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&WorldController::purgeData);

void takeWorld(Dictionary* state) {
    const Dictionary* world = state->dictForKey("world");
    if (!world) return;
    WorldController* controller = WorldController::getInstance();
    const int tile = world->intForKey("point");
    controller->cityPoint = tile ? WorldController::getPointByIndex(tile) : Point(-1, -1);
    // Not the time in `state`: some frames have passed since the game's clock was set by it.
    controller->resetTime(now());
    if (world->has("stamina")) controller->stamina = world->intForKey("stamina");
    if (world->has("lastStaminaTime")) controller->lastStaminaTime = world->doubleForKey("lastStaminaTime");
    // Discard the soldiers saved for a march that is starting. If it has started, the army in this state no longer contains
    // them, and they must not be subtracted twice.
    troops()->cancelSaveBattle();
    TimeUpMarchProcesser::getInstance()->clear();
    controller->replaceOwnMarches(world->arrayForKey("m"));
    // Other players' marches are outdated after a lost connection, because pushes about them were missed.
    controller->removeOthersMarches();
    // Request the favourites again. The connection may have broken while the player was changing them, so the client's list may be wrong.
    controller->favorites.clear();
    controller->areFavoritesKnown = false;
    if (WorldMapView* view = WorldMapView::instance()) {
        // Read the player's kingdom before its own step: the city may have moved to the kingdom that the map shows.
        take(CCCommonUtils::castDict(state->objectForKey("user")), "serverId", data()->playerInfo.serverId);
        view->enterAgain();
        controller->initFavoriteInfo();
    }
    data()->cityInfoTime = controller->getTime();
    data()->relicState = WorldController::isInRelicRect(controller->cityPoint) ? 0 : 2;
}

void takeConstants(Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    world()->territoryValue = CCCommonUtils::castDict(config->objectForKey("alliance_territory"))->intForKey("k3");
}

const InitStepEntry s_world(8, &takeWorld);
const InitStepEntry s_lord(10, [](Dictionary* state) {
    if (const Dictionary* lord = state->dictForKey("lord")) world()->monsterLevel = lord->intForKey("pveLevel");
});
const InitStepEntry s_constants(19, &takeConstants);
const InitStepEntry s_kingdoms(44, [](Dictionary*) {
    if (CCCommonUtils::isServerCrossOpen()) WorldController::getServerList();
});

int recoverySeconds() { return data()->worldConfig.monsterInterval[WorldConfig::RecoverySeconds]; }
int recoveryPoints() { return data()->worldConfig.monsterInterval[WorldConfig::RecoveryPoints]; }
}

WorldController* WorldController::getInstance() {
    if (!s_instance) s_instance = new WorldController;
    return s_instance;
}

void WorldController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

WorldController::WorldController() { initCityInfo(); }

void WorldController::initCityInfo() {
    monsterSearchResults = Array::create();
    scheduler()->schedule(this, &WorldController::update, 0);
}

void WorldController::purge() {
    tiles.clear();
    monsterSearchResults->removeAllObjects();
    // Clear the places that the map has yet to show. Otherwise, the next visit would jump there.
    pendingTargetTile = pendingFreshResourceTile = -1;
    pendingMarchUuid.clear();
    alliances()->pendingMoveInvite = 0;
    hasTilesArrived = isWorldShown = false;
    m_isFirstActivityCheck = true;
}

void WorldController::doWhenBackToGame(const Array* marchRows, bool keepScene) {
    TimeUpMarchProcesser::getInstance()->clear();
    if (marchRows) replaceOwnMarches(marchRows);
    monsterSearchResults->removeAllObjects();
    WorldMapView* view = WorldMapView::instance();
    if (!view || keepScene) return;
    removeOthersMarches();
    view->enterAgain();
}

void WorldController::update(float seconds) {
    if (!m_isClockSet) return;
    isWorldShown = isWorldShown && WorldMapView::instance();
    updateMarches(seconds);
    autoAddStamine();
    TimeUpMarchProcesser::getInstance()->refresh();
    watchThrone();
    CityCrashView::followCity();
}

// The clock

double WorldController::getTime() const { return std::trunc(static_cast<double>(clock::seconds()) + m_clockOffset); }

void WorldController::resetTime(double serverTime) {
    // Some server messages contain the time in milliseconds: convert it to seconds.
    if (serverTime > firstMilliseconds) serverTime /= 1000;
    m_clockOffset = serverTime - static_cast<double>(clock::seconds());
    m_isClockSet = true;
}

void WorldController::catchUp(int begun, int leastLag) {
    const auto isBehind = [=](double time) { return begun - time >= leastLag && begun - time <= mostLag; };
    // Check each clock by itself: a new log-in sets the game's clock some frames before this one.
    if (isBehind(now())) data()->setWorldTime(begun);
    if (isBehind(getTime())) resetTime(begun);
}

// Stamina

bool WorldController::canAttackMonster() const { return stamina >= data()->worldConfig.monsterDecrement; }

int WorldController::getStatmineIntervalTime() { return rules::secondsForStamina(recoverySeconds(), effectValue); }

void WorldController::resetStaime(int points, double time) {
    stamina = points;
    lastStaminaTime = time;
    post("msg_currentStamine");
}

void WorldController::autoAddStamine() {
    const double time = getTime();
    if (stamina == -1 || lastStaminaTime == -1 || lastStaminaTime == time) return;
    const int maximum = data()->worldConfig.monsterCount;
    if (stamina >= maximum || !lastStaminaTime) return resetStaime(stamina, time);
    // Add the stamina of several intervals at once: no frame runs while a screen of the Android shell covers the game.
    const int interval = std::max(1, getStatmineIntervalTime());
    const double steps = std::floor((time - lastStaminaTime) / interval);
    if (steps >= 1)
        resetStaime(wholeNumber(std::min<double>(stamina + steps * recoveryPoints(), maximum)), lastStaminaTime + steps * interval);
}

// The war for the throne

std::optional<WorldActivityInfo> WorldController::getThroneWar() const {
    if (data()->playerInfo.isInSelfServer()) {
        const auto own = activities.find(FIGHT_OF_KING);
        return own == activities.end() ? std::nullopt : std::optional(own->second);
    }
    // The times of the war in another kingdom are known only from the data of its throne.
    const auto throne = tiles.find(ways::frontTileOf(throneIndex));
    if (throne == tiles.end() || throne->second.type != ThroneSeatTile) return std::nullopt;
    const int open = throne->second.throneOpen, start = throne->second.throneStart, end = throne->second.throneEnd;
    return WorldActivityInfo{open, start, end, getKingActivityState(open, start, end)};
}

int WorldController::getThroneWarState() const {
    const std::optional<WorldActivityInfo> war = getThroneWar();
    return war ? getKingActivityState(war->open, war->start, war->end) : WorldActivityInfo::Unknown;
}

int WorldController::getKingActivityState(int open, int start, int end) const {
    const double time = getTime();
    const bool isOn = open && time >= open && time >= start && (!end || end >= time);
    return isOn ? WorldActivityInfo::Begun : WorldActivityInfo::Announced;
}

int WorldController::getKingActivityStateByType(WorldActivityType type) const {
    const auto found = activities.find(type);
    if (found == activities.end()) return WorldActivityInfo::Unknown;
    return getKingActivityState(found->second.open, found->second.start, found->second.end);
}

void WorldController::updateWorldActivityTime(WorldActivityType type, int open, int start, int end) {
    const int state = activities.count(type) ? getKingActivityState(open, start, end) : WorldActivityInfo::Unknown;
    activities[type] = {open, start, end, state};
}

void WorldController::updateWorldActivityTime(WorldActivityType type, const Dictionary* times) {
    if (times->has("t")) type = static_cast<WorldActivityType>(times->intForKey("t"));
    updateWorldActivityTime(type, times->intForKey("opt"), times->intForKey("st"), times->intForKey("et"));
}

void WorldController::watchThrone() {
    const auto war = activities.find(FIGHT_OF_KING);
    if (war == activities.end()) return;
    const int state = getKingActivityStateByType(FIGHT_OF_KING);
    const bool hasChanged = std::exchange(war->second.state, state) != state;
    if (!std::exchange(m_isFirstActivityCheck, false) && hasChanged) TimerController::getInstance()->showSystemNotice(state);
}

}
