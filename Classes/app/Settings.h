#pragma once

#include <string>

namespace game {

/// What the game was started with: addresses and tokens that whoever starts it gives, and that are never stored.
/// Set before the game starts; afterwards any thread may read.
class Settings {
public:
    static std::string get(const std::string& name, const std::string& otherwise = "");
    static void set(const std::string& name, const std::string& value);
};

}
