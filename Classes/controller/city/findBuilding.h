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

}
