#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// The visible texts of a page and its disabled buttons: one line each, in drawing order.
using Look = std::vector<std::string>;

Look lookOf(Node* page);
/// Replaces times and durations by "…", because each page updates its countdowns at its own moment.
std::string withoutTimes(const std::string& line);
/// Returns a line for each entry that only one look contains. Ignores small differences in large numbers.
std::string differences(Look open, Look fresh);

}
