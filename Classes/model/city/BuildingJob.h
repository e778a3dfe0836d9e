#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/values.h"

namespace game {

/// What a construction, an upgrade or an opening of land asks for, and what the player lacks, as screens show it.
struct BuildingJob {
    struct Need {
        int id = 0;  // a resource code, an item, or a type of building
        int needed = 0;
        int held = 0;
        int missing() const { return needed > held ? minus(needed, held) : 0; }
    };
    /// Only what costs something; buildings by level.
    std::vector<Need> resources, items, buildings;
    /// With the player's bonuses.
    int seconds = 0;
    /// The builders who are free for it; QueueController::none when all are busy.
    int queueId = 0;
    /// Gold for what is missing; and for that and the whole time.
    int goldForMissing = 0, goldAtOnce = 0;
    /// Whether it can start, and the text that tells why not.
    struct Verdict {
        bool isPossible = true;
        std::string why;
    };
    /// Gold buys what is missing and the builders' time, but not the buildings that must stand first.
    Verdict withResources, withGold;
};

}
