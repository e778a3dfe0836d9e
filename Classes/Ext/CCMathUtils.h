#pragma once

#include "engine/base/Geometry.h"

namespace game {

struct BattleGrid;

/// Random numbers that come in the same order in every game, and small geometry.
class CCMathUtils {
public:
    static float getRandom(float from, float to);
    /// Both ends included.
    static int getRandomInt(int from, int to);
    /// Degrees, counted from the right towards the top.
    static float getAngle(engine::Point from, engine::Point to);
    /// Where a cell of the battlefield stands; first brings its column onto the field.
    static engine::Point getPosByGrid(BattleGrid& cell);
};

}
