#pragma once

#include "Classes/engine.h"

// Notifications about marches. Most handlers update the march records from a march row; the map draws those records.

namespace game {

/// Sent when a march has started or changed.
struct WorldMarchPush {
    static void handleResponse(Dictionary* row);
};

struct WorldMarchSpeedUpPush {
    static void handleResponse(Dictionary* row);
};

/// Sent when a march has been recalled or has turned back.
struct WorldMarchCancelPush {
    static void handleResponse(Dictionary* row);
};

/// Sent when a march has won at its target, or is now stationed there.
struct WorldMarchWinPush {
    static void handleResponse(Dictionary* row);
};

struct WorldMarchLosePush {
    static void handleResponse(Dictionary* row);
};

struct WorldMarchDeletePush {
    static void handleResponse(Dictionary* row);
};

/// Sent when the speed at which a march gathers resources has changed.
struct ResourceSpeedPush {
    static void handleResponse(Dictionary* row);
};

// The following handlers receive the whole push message and read its "params".

/// Sent when another player has reached the target of the player's march first.
struct WorldMarchCompetePush {
    static void handleResponse(Dictionary* push);
};

struct WorldMarchAddPush {
    static void handleResponse(Dictionary* push);
};

/// Sent when a territory's tower has put temporary effects on a march.
struct WorldTowerPush {
    static void handleResponse(Dictionary* push);
};

}
