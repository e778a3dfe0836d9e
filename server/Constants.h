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

const std::vector<ConstantSet>& constantSets();
/// Value k-`number` of a set; 0 when there is none.
double constant(const std::string& set, int number);
std::string constantText(const std::string& set, int number);

}
