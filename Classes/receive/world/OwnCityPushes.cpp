/*
 * Writes the values of city notifications into the shared game data and the world controller, then
 * posts a message where the display has to follow. The table ties each notification's name to its
 * handler. Handlers that read values from a whole push unwrap it with `paramsOf` and do nothing if
 * that returns null. `BeenAttackedPush` takes the bare row instead, so `SysUserDataReceive` can
 * call it directly.
 */
#include "Classes/receive/world/OwnCityPushes.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"

namespace game {

namespace {
const PushEntry s_entries[] = {
    {"push.world.injured", &withParams<BeenAttackedPush>},           {"push.world.user.crash", &WorldCrashPush::handleResponse},
    {"push.enemy.report", &EnemyReportPush::handleResponse},         {"lord.recover.energy", &EnergyPush::handleResponse},
    {"push.stamina.rollback", &StaminaRollbackPush::handleResponse}, {"push.world.explore", &ExplorePush::handleResponse},
};
}

void BeenAttackedPush::handleResponse(Dictionary* row) {
    // Requires both values, so that a partial row cannot mix a new defence with an old fire time.
    if (!row || !row->has("cityDefValue") || !row->has("ft")) return;
    data()->cityDefValue = row->intForKey("cityDefValue");
    data()->cityFireTime = row->doubleForKey("ft");
    // Keep the time of this update beside the two values, and post only after all three are
    // stored.
    data()->cityInfoTime = world()->getTime();
    post("msg_show_city_fire");
}

// Needs no values from the push: the point (-1, -1) replaces the city's former place.
void WorldCrashPush::handleResponse(Dictionary*) { world()->cityPoint = {-1, -1}; }

void EnemyReportPush::handleResponse(Dictionary* push) {
    if (Dictionary* enemy = paramsOf(push)) watchtower()->pushEnemyData(enemy);
}

void EnergyPush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    if (!params) return;
    data()->energy = params->intForKey("energy");
    data()->nextEnergyRecoverTime = params->doubleForKey("nextEnergyRecoverTime");
    post("city_energy_update");
}

void StaminaRollbackPush::handleResponse(Dictionary* push) {
    if (const Dictionary* params = paramsOf(push))
        world()->resetStaime(params->intForKey("stamina"), params->doubleForKey("lastStaminaTime"));
}

void ExplorePush::handleResponse(Dictionary* push) {
    if (const Dictionary* params = paramsOf(push)) world()->addMonsetResearchInfo(params, true);
}

}
