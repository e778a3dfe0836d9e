#pragma once

#include "Classes/engine.h"

// Notifications about the buildings of an alliance's territory. The values are under "params".

namespace game {

struct TerritoryInformationPush {
    static void handleResponse(Dictionary* push);
};

struct TerritoryResourcePush {
    static void handleResponse(Dictionary* push);
};

struct TerritoryTowerPush {
    static void handleResponse(Dictionary* push);
};

struct WorldAllianceAreaCancelPush {
    static void handleResponse(Dictionary* push);
};

/// This handler and the following ones do nothing: the next tile update adds or removes the building.
struct WorldAllianceAreaPush {
    static void handleResponse(Dictionary*) {}
};

struct WolrdSuperMinePush {
    static void handleResponse(Dictionary*) {}
};

struct WolrdSuperMineCancelPush {
    static void handleResponse(Dictionary*) {}
};

struct WolrdTowerBuildPush {
    static void handleResponse(Dictionary*) {}
};

struct WolrdTowerBuildCancelPush {
    static void handleResponse(Dictionary*) {}
};

}
