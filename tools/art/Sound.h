#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Generates the sound that a `sound` or `music` section describes, and writes it as an Ogg Vorbis file.
void writeSound(const Section& section, const Recipes&, const std::string& folder);

}
