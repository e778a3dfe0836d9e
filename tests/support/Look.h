#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// What a page says, and which of its buttons are off: one line each, in the order in which they are drawn.
using Look = std::vector<std::string>;

Look lookOf(Node* page);
/// Countdowns are told by the second, each page's at its own moment.
std::string withoutTimes(const std::string& line);
/// One line for each that only one of the two has.
std::string differences(Look open, Look fresh);

}
