#pragma once

#include "Classes/model/city/FunBuildInfo.h"

namespace game {

/// A building whose output waits for the player to collect it.
inline bool isField(int buildingType) { return productOf(buildingType) && buildingType != FUN_BUILD_STONE; }

}
