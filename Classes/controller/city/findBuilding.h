#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"

namespace game {

/// Returns the building with this id; null if the city has none.
inline FunBuildInfo* findBuilding(int buildingId) {
    const auto found = data()->buildingList.find(buildingId);
    return found == data()->buildingList.end() ? nullptr : &found->second;
}

/// Returns the building's record or, if its construction or upgrade has ended by now, the record of its next level. The client applies the
/// new level only while the city or the world map is on the screen, so during a battle the building's own record may be outdated.
inline const FunBuildInfo& grown(const FunBuildInfo& building) {
    const bool isEnded = building.state == BUILD_STATE_UPGRADING_END || building.state == BUILD_STATE_CREATE_END;
    const bool isGrowing = building.state == BUILD_STATE_UPGRADING || building.state == BUILD_STATE_CREATE;
    if (!isEnded && (!isGrowing || building.updateTime > now())) return building;
    const auto next = data()->nextLevelList.find(building.itemId);
    return next == data()->nextLevelList.end() ? building : next->second;
}

}
