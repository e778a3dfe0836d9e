#pragma once

#include "Classes/engine.h"

// Handlers of notifications about the city.

namespace game {

struct ResourcesPush {
    /// Stores the amounts of the city's resources. `resources` contains them, or is a push that has them as its "params".
    static void handleResponse(Dictionary* resources);
};

/// Sent with the amounts that the resource buildings hold, and the times at which the server has calculated them.
struct ResBuildingsPush {
    static void handleResponse(Dictionary* push);
};

struct UpBuildingsPush {
    static void handleResponse(Dictionary* push);
};

}
