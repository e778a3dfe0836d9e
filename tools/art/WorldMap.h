#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Writes a `tmx` section as a tiled map, staggered unless `orthogonal=1`.
/// A line is a kind of cell: its layer, number and frame, and where it
/// stands: `above` a height of soft hills (`grain` cells wide, `seed`), as `thick` as told. The first line that fits wins.
void writeWorldMap(const Section& section, const Recipes& recipes, const std::string& folder);

}
