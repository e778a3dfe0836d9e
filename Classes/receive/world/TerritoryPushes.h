#pragma once

#include "Classes/engine.h"

// What happens to the buildings of an alliance's territory. The values stand under "params".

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

/// This and the following need nothing: the building comes or goes with the next tiles.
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
