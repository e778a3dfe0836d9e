#pragma once

#include "Classes/engine.h"

// What happens to single tiles. The values stand under "params".

namespace game {

/// A city leaves a tile ("t" 0) or arrives on one (1).
struct WorldTeleportPush {
    static void handleResponse(Dictionary* push);
};

/// What stands on a tile, or its protection, has changed.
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
