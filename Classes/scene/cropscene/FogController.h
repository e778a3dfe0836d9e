#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Stores which areas of a map the player has uncovered. Unused in the game.
class FogController : public Object {
public:
    static FogController* create(const std::string& key);
    /// Returns the names of the areas, separated by commas.
    static std::string getFogOpenArea(const std::string& key);
    static bool isFogOpen(const std::string& key, const std::string& area);
    static void saveFogOpenArea(const std::string& key, const std::string& area);

    std::string key;
};

}
