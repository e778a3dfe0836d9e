#pragma once

#include "Classes/engine.h"

// Updates of the city that the server sends without a request.

namespace game {

struct ResourcesPush {
    /// `resources` contains the amounts, or is a push that has them as its "params".
    static void handleResponse(Dictionary* resources);
};

/// The amounts that the resource buildings hold, and the times at which they were counted.
struct ResBuildingsPush {
    static void handleResponse(Dictionary* push);
};

struct UpBuildingsPush {
    static void handleResponse(Dictionary* push);
};

}
