#pragma once

#include "Classes/model/city/cityTypes.h"
#include "server/PlayerState.h"

namespace game {

/// Adds a wishing well of level 1 to the city, on a plot that is free in the sample city.
inline void addWell(server::PlayerState& lord) {
    constexpr int id = 999, plot = 17;
    ExBuilding& well = lord.buildings[id];
    well.set_id(id);
    well.set_type(FUN_BUILD_WELL);
    well.set_level(1);
    well.set_pos(plot);
}

}
