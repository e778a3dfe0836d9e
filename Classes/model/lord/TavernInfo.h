#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The tavern's constants. Unused in the game.
struct TavernConfig {
    void parse(Dictionary* constants);

    int k4Price = 0, k5Price = 0;  // prices in gold of the items `k4` and `k5`
    std::string k3, k4, k5;
    int k2 = 0;
};

/// A general that can be recruited in the tavern. Unused in the game.
struct TavernInfo {
    void parse(Dictionary* row);

    std::string id, name, desc;
    int open = 0, pos = 0, recruit = 0, attack = 0, defense = 0, cost = 0;
};

}
