#pragma once

#include "Classes/engine.h"

// What happens to marches. The events are march rows; the map draws from the records that they change.

namespace game {

/// A march has set out or changed.
struct WorldMarchPush {
    static void handleResponse(Dictionary* row);
};

struct WorldMarchSpeedUpPush {
    static void handleResponse(Dictionary* row);
};

/// A march was recalled.
struct WorldMarchCancelPush {
    static void handleResponse(Dictionary* row);
};

/// A march has won at its target, or settled there.
struct WorldMarchWinPush {
    static void handleResponse(Dictionary* row);
};

struct WorldMarchLosePush {
    static void handleResponse(Dictionary* row);
};

struct WorldMarchDeletePush {
    static void handleResponse(Dictionary* row);
};

/// Soldiers gather at another speed.
struct ResourceSpeedPush {
    static void handleResponse(Dictionary* row);
};

// These get the whole named push, and read its "params".

/// Another player has reached a target first.
struct WorldMarchCompetePush {
    static void handleResponse(Dictionary* push);
};

struct WorldMarchAddPush {
    static void handleResponse(Dictionary* push);
};

/// A tower's timed effects on a march.
struct WorldTowerPush {
    static void handleResponse(Dictionary* push);
};

}
