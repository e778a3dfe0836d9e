#pragma once

// Items that raise a building's output for a day. The game offers and uses them, the local server checks them.

#include <utility>

#include "Classes/model/city/cityTypes.h"

namespace rules {

/// The item ids, each with the building type that the item boosts. The usual item of each building type comes first.
inline constexpr std::pair<int, int> outputBoosts[] = {
    {200027, game::FUN_BUILD_FOOD},  {200028, game::FUN_BUILD_WOOD},  {200029, game::FUN_BUILD_IRON}, {200030, game::FUN_BUILD_STONE},
    {200042, game::FUN_BUILD_STONE}, {200043, game::FUN_BUILD_STONE}, {200044, game::FUN_BUILD_STONE}};

/// Returns the building type that the item boosts; 0 if it boosts none.
constexpr int boostedBy(int itemId) {
    for (const auto& [item, building] : outputBoosts)
        if (item == itemId) return building;
    return 0;
}

/// Returns the usual item that boosts this building type; 0 if there is none.
constexpr int boostOf(int buildingType) {
    for (const auto& [item, building] : outputBoosts)
        if (building == buildingType) return item;
    return 0;
}

}
