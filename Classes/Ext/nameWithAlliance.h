#pragma once

#include <string>

namespace game {

/// Returns "(ABC)Name", or the name alone for a player without an alliance. `between` is inserted before the name: a space on some screens.
inline std::string nameWithAlliance(const std::string& name, const std::string& abbreviation, const char* between = "") {
    return abbreviation.empty() ? name : "(" + abbreviation + ")" + between + name;
}

}
