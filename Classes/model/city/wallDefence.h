#pragma once

namespace game {

/// The defence of an undamaged wall, with every bonus; without a wall, the bonuses alone.
int fullWallDefence();

/// What is left of it just now: while the city burns it falls.
int presentWallDefence();

}
