#pragma once

#include "engine/base/Geometry.h"

namespace game {

struct BattleGrid;

/// Functions for random numbers and geometry. The random numbers are the same in every run of the game.
class CCMathUtils {
public:
    static float getRandom(float from, float to);
    /// Returns a random integer between `from` and `to`, including both.
    static int getRandomInt(int from, int to);
    /// Returns the direction from `from` to `to` in degrees: 0 is right, 90 is up.
    static float getAngle(engine::Point from, engine::Point to);
    /// Returns the position of a battlefield cell. If `cell.gridX` is outside the battlefield, it is first changed to the nearest valid
    /// value.
    static engine::Point getPosByGrid(BattleGrid& cell);
};

}
