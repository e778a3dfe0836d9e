#pragma once

#include "Classes/engine.h"

// Notifications about tiles of the map. The values are under "params".

namespace game {

/// Sent when a city has left a tile ("t" is 0) or arrived on one ("t" is 1).
struct WorldTeleportPush {
    static void handleResponse(Dictionary* push);
};

/// Sent when the contents of a tile, or its protection, have changed.
struct WorldProtectUpdatePush {
    static void handleResponse(Dictionary* push);
};

struct WorldResourceProtectUpdatePush {
    static void handleResponse(Dictionary* push);
};

struct WorldRelicUpdatePush {
    static void handleResponse(Dictionary* push);
};

struct WorldRelicFinishPush {
    static void handleResponse(Dictionary* push);
};

struct WorldRefreshPush {
    static void handleResponse(Dictionary* push);
};

struct WorldAllianceRefreshPush {
    static void handleResponse(Dictionary* push);
};

}
