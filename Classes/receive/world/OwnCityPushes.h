#pragma once

#include "Classes/engine.h"

// Notifications about the player and the player's city on the map. The values are under "params", unless the parameter is `row`.

namespace game {

/// The city was attacked; its wall may be burning.
struct BeenAttackedPush {
    static void handleResponse(Dictionary* row);
};

/// The city is destroyed.
struct WorldCrashPush {
    static void handleResponse(Dictionary* push);
};

struct EnemyReportPush {
    static void handleResponse(Dictionary* push);
};

struct EnergyPush {
    static void handleResponse(Dictionary* push);
};

struct StaminaRollbackPush {
    static void handleResponse(Dictionary* push);
};

/// Soldiers that explore a lair have found something.
struct ExplorePush {
    static void handleResponse(Dictionary* push);
};

}
