#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Writes a `tmx` section as a tiled map, staggered unless `orthogonal=1`.
/// Each line is a kind of cell: its layer, number and image, and where it occurs. It occurs where smooth noise (`grain` cells wide, with
/// this `seed`) exceeds `above`, with the probability `thick`. A cell gets the first kind that fits.
void writeWorldMap(const Section& section, const Recipes& recipes, const std::string& folder);

}
