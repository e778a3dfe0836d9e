#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Paints the frames of a `sheet` section, packs them into one texture and writes it with its property list.
/// A line `name = other` gives a frame a second name.
void writeSheet(const Section& section, const Recipes& recipes, const std::string& folder);

}
