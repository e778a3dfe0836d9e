#pragma once

#include <cstdint>
#include <string>

#include "server/PlayerState.h"

namespace server {

/// Returns one kind of the player's power, by its name in the tables; the total for any other name.
inline std::int64_t powerOf(const PlayerState& player, const std::string& kind) {
    if (kind == "buildings") return player.buildingPower();
    if (kind == "army") return player.armyPower();
    if (kind == "traps") return player.trapPower();
    if (kind == "science") return player.sciencePower();
    return player.power();
}

}
