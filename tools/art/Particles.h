#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Writes one property list for each line of a `particles` section. The heading contains values that all lines share.
void writeParticles(const Section& section, const Recipes& recipes, const std::string& folder);

}
