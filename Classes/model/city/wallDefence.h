#pragma once

namespace game {

/// Returns the defence of an undamaged wall with all bonuses. Without a wall, returns the bonuses alone.
int fullWallDefence();

/// Returns the wall's present defence. While the city burns, the defence falls.
int presentWallDefence();

}
