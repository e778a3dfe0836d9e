#pragma once

#include <string>

namespace game {

/// Settings with which the game starts, such as addresses, tokens and keys. They are never stored. The program that starts the game sets
/// them first; all others come from the package's "configuration.json". Afterwards, any thread may read them.
class Settings {
public:
    static std::string get(const std::string& name, const std::string& otherwise = "");
    static void set(const std::string& name, const std::string& value);
};

}
