/*
 * Computes the wall's full defence from its building and the bonuses, and its present defence from
 * the last known value minus what the fire has burned since.
 */
#include "Classes/model/city/wallDefence.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/rules/amounts.h"

namespace game {

namespace {
int burnedPerHour() {
    if (data()->isCrossFight) return data()->worldBossFire;
    return data()->worldConfig.fire2[data()->relicState == 0 ? WorldConfig::BurnedInRelicArea : WorldConfig::BurnedPerHour];
}
}

int fullWallDefence() {
    const auto& buildings = data()->buildingList;
    const auto wall = buildings.find(FUN_BUILD_WALL_ID);
    return rules::wallDefence(wall == buildings.end() ? 0 : wall->second.para2, effectValue);
}

int presentWallDefence() {
    // Counts from `cityInfoTime` to now or the fire's end, whichever is earlier. With 1000, now
    // 1300 and an end at 1600, 300 count; an end at 900 gives −100, hence 0.
    const double burning = std::max(0.0, std::min(world()->getTime(), data()->cityFireTime) - data()->cityInfoTime);
    return std::max(0, data()->cityDefValue - rules::burnedDefence(burning, burnedPerHour()));
}

}
