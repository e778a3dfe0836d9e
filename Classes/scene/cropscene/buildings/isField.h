#pragma once

#include "Classes/model/city/FunBuildInfo.h"

namespace game {

/// Whether a building produces a resource that the player has to collect.
inline bool isField(int buildingType) { return productOf(buildingType) && buildingType != FUN_BUILD_STONE; }

}
