#pragma once

#include "Classes/engine.h"

// What the server tells of the city unasked.

namespace game {

struct ResourcesPush {
    /// Takes the amounts themselves, or a push that has them as its "params".
    static void handleResponse(Dictionary* resources);
};

/// What the resource buildings hold, and since when.
struct ResBuildingsPush {
    static void handleResponse(Dictionary* push);
};

struct UpBuildingsPush {
    static void handleResponse(Dictionary* push);
};

}
