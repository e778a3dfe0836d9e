#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Plays the lines of a `sound` or `music` section and writes them as an Ogg Vorbis file.
void writeSound(const Section& section, const Recipes&, const std::string& folder);

}
