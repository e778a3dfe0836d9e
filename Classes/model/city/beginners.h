#pragma once

namespace game {

/// Up to this level of the castle, nobody can attack the player's city.
constexpr int lastLevelOfBeginners = 5;

}
