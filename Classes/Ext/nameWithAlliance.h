#pragma once

#include <string>

namespace game {

/// "(ABC)Name", or the name alone for a player without an alliance.
inline std::string nameWithAlliance(const std::string& name, const std::string& abbreviation) {
    return abbreviation.empty() ? name : "(" + abbreviation + ")" + name;
}

}
