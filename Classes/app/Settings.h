#pragma once

#include <string>

namespace game {

/// What the game is started with: addresses, tokens and keys, which are never stored. Whoever starts it sets them before;
/// the rest comes from the package's "configuration.json". Afterwards any thread may read.
class Settings {
public:
    static std::string get(const std::string& name, const std::string& otherwise = "");
    static void set(const std::string& name, const std::string& value);
};

}
