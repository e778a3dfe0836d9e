#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/values.h"

namespace game {

/// The requirements of a construction, an upgrade or an opening of land, and what the player lacks of them.
struct BuildingJob {
    struct Need {
        int id = 0;  // a resource code, an item, or a type of building
        int needed = 0;
        int held = 0;
        int missing() const { return needed > held ? minus(needed, held) : 0; }
    };
    /// For `buildings`, the numbers are levels.
    std::vector<Need> resources, items, buildings;
    /// The duration of the job, shortened by the player's bonuses.
    int seconds = 0;
    /// The free queue that can take the job; QueueController::none if there is none.
    int queueId = 0;
    /// Prices in gold: `goldForMissing` replaces the missing resources and items; `goldAtOnce` also pays for the whole duration.
    int goldForMissing = 0, goldAtOnce = 0;
    /// Whether the job can start, and otherwise the text that tells the player why not.
    struct Verdict {
        bool isPossible = true;
        std::string why;
    };
    /// `withResources`: whether the job can start without gold. `withGold`: whether it can start if gold replaces missing supplies and busy
    /// builders. Gold does not replace missing buildings.
    Verdict withResources, withGold;
};

}
