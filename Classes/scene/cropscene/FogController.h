#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Remembers on the device which areas of a map the player has uncovered; each map has a key of its own.
class FogController : public Object {
public:
    static FogController* create(const std::string& key);
    /// Names joined by commas.
    static std::string getFogOpenArea(const std::string& key);
    static bool isFogOpen(const std::string& key, const std::string& area);
    static void saveFogOpenArea(const std::string& key, const std::string& area);

    std::string key;
};

}
