#pragma once

#include <string>
#include <vector>

namespace server {

/// A set of constants of the game's rules. Clients receive them at log-in, and the server calculates with them, too.
struct ConstantSet {
    std::string name;
    /// The values k1, k2 and so on.
    std::vector<std::string> values;
};

/// Registers a feature's constants. They replace the default values with the same set and number.
struct Constants {
    /// Sets the values from k1 on.
    Constants(const std::string& set, const std::vector<std::string>& values);
    /// Sets only the value with this number.
    Constants(const std::string& set, int number, const std::string& value);
};

const std::vector<ConstantSet>& constantSets();
/// Returns the value with this number, counted from 1; 0 if there is none.
double constant(const std::string& set, int number);
std::string constantText(const std::string& set, int number);

}
