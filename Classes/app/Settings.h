#pragma once

#include <string>

namespace game {

/// Settings that do not change while the game runs, such as addresses, tokens and keys. The program that starts the game can set some of
/// them. The others come from "configuration.json" in the package. The game never stores them. Once the game has started, any thread may
/// read them.
class Settings {
public:
    static std::string get(const std::string& name, const std::string& otherwise = "");
    static void set(const std::string& name, const std::string& value);
};

}
