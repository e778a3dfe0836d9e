#pragma once

#include <cstdint>
#include <string>

#include "server/PlayerState.h"

namespace server {

/// The player's power of the kind that a table names.
inline std::int64_t powerOf(const PlayerState& player, const std::string& kind) {
    if (kind == "buildings") return player.buildingPower();
    if (kind == "army") return player.armyPower();
    if (kind == "traps") return player.trapPower();
    if (kind == "science") return player.sciencePower();
    return player.power();
}

}
