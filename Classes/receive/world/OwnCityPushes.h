#pragma once

#include "Classes/engine.h"

// Handlers of notifications about the player and the player's city on the map. A parameter `push` has the values under "params"; `row`
// contains them directly.

namespace game {

/// Stores the state of the city's wall and of its fire.
struct BeenAttackedPush {
    static void handleResponse(Dictionary* row);
};

/// Sent when the city has been destroyed.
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

/// Sent when soldiers that explore a lair have found something.
struct ExplorePush {
    static void handleResponse(Dictionary* push);
};

}
