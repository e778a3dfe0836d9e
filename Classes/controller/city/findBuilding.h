#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"

namespace game {

/// Null when the city has no building with this id.
inline FunBuildInfo* findBuilding(int buildingId) {
    const auto found = data()->buildingList.find(buildingId);
    return found == data()->buildingList.end() ? nullptr : &found->second;
}

}
