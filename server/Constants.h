#pragma once

#include <string>
#include <vector>

namespace server {

/// The rules' numbers, which clients receive at log-in and which the server itself reckons with.
struct ConstantSet {
    std::string name;
    /// k1, k2 and so on.
    std::vector<std::string> values;
};

/// Enters a feature's constants, in place of the common ones of that name and number.
struct Constants {
    /// From k1 on.
    Constants(const std::string& set, const std::vector<std::string>& values);
    /// Value k-`number` alone.
    Constants(const std::string& set, int number, const std::string& value);
};

const std::vector<ConstantSet>& constantSets();
/// Value k-`number` of a set; 0 when there is none.
double constant(const std::string& set, int number);
std::string constantText(const std::string& set, int number);

}
