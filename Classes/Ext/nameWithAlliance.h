#pragma once

#include <string>

namespace game {

/// "(ABC)Name", with a space between on some screens, or the name alone for a player without an alliance.
inline std::string nameWithAlliance(const std::string& name, const std::string& abbreviation, const char* between = "") {
    return abbreviation.empty() ? name : "(" + abbreviation + ")" + between + name;
}

}
