#pragma once

#include "Classes/engine.h"

// What happens to the player and his city on the map. The values stand under "params", unless they come as a row.

namespace game {

/// The city was hit; its wall may burn.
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

/// Explorers have met with something.
struct ExplorePush {
    static void handleResponse(Dictionary* push);
};

}
