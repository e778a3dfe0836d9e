#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"

namespace game {

/// Returns null if the city has no building with this id.
inline FunBuildInfo* findBuilding(int buildingId) {
    const auto found = data()->buildingList.find(buildingId);
    return found == data()->buildingList.end() ? nullptr : &found->second;
}

/// Returns the building's present record. Only the open city completes jobs, so while it is closed, this returns the next level's record
/// for a job whose time is up.
inline const FunBuildInfo& grown(const FunBuildInfo& building) {
    const bool isEnded = building.state == FUN_BUILD_UPGRADING_END || building.state == FUN_BUILD_CREATE_END;
    const bool isGrowing = building.state == FUN_BUILD_UPGRADING || building.state == FUN_BUILD_CREATE;
    if (!isEnded && (!isGrowing || building.updateTime > now())) return building;
    const auto next = data()->nextLevelList.find(building.itemId);
    return next == data()->nextLevelList.end() ? building : next->second;
}

}
