#pragma once

#include <string>

namespace game {

/// Returns a player's name with the abbreviation of the alliance, such as "(ABC)Name". Without an alliance, returns only the name.
/// `between` is inserted before the name; some screens pass a space.
inline std::string nameWithAlliance(const std::string& name, const std::string& abbreviation, const char* between = "") {
    return abbreviation.empty() ? name : "(" + abbreviation + ")" + between + name;
}

}
