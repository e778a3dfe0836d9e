#include "Classes/controller/world/WorldController.h"

#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"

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
    controller->resetTime(state->doubleForKey("db_timezone_offset"));
    if (world->has("stamina")) controller->stamina = world->intForKey("stamina");
    if (world->has("lastStaminaTime")) controller->lastStaminaTime = world->doubleForKey("lastStaminaTime");
    controller->marches.clear();
    controller->initMarchInfo(world->arrayForKey("m"));
    GlobalData* data = GlobalData::shared();
    data->cityInfoTime = controller->getTime();
    data->relicState = WorldController::isInRelicRect(controller->cityPoint) ? 0 : 2;
}

const EnterInitStep s_world(8, &takeWorld);
const EnterInitStep s_lord(10, [](Dictionary* state) {
    if (const Dictionary* lord = state->dictForKey("lord")) WorldController::getInstance()->monsterLevel = lord->intForKey("pveLevel");
});
}

WorldController* WorldController::getInstance() {
    if (!s_instance) s_instance = new WorldController;
    return s_instance;
}

void WorldController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

double WorldController::getTime() const { return std::trunc(static_cast<double>(clock::seconds()) + m_clockOffset); }

void WorldController::resetTime(double serverTime) {
    // Some senders count milliseconds.
    if (serverTime > firstMilliseconds) serverTime /= 1000;
    m_clockOffset = serverTime - static_cast<double>(clock::seconds());
    m_isClockSet = true;
}

int WorldController::getCurrentMarchCount() const {
    return static_cast<int>(std::count_if(marches.begin(), marches.end(), [](const auto& march) { return march.second.isOwn(); }));
}

int WorldController::getMaxMarchCount() { return static_cast<int>(CCCommonUtils::getEffectValueByNum(102)) + 1; }

}
