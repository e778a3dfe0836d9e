#pragma once

namespace game {

/// A cell of the battlefield.
struct BattleGrid {
    int gridX = 0, gridY = 0;
};

}
