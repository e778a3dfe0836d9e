#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Writes a `tmx` section as a tiled map, staggered unless `orthogonal=1`. Each line describes a kind of cell: its layer, tile number and
/// image, and where it occurs. A kind occurs where smooth noise exceeds `above`, with the probability `thick`. `grain` is the width of the
/// noise's hills in cells, and `seed` selects the noise. In each layer, a cell gets the first kind that fits.
void writeWorldMap(const Section& section, const Recipes& recipes, const std::string& folder);

}
