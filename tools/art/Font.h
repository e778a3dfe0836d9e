#pragma once

#include <string>

#include "tools/art/Recipe.h"

namespace art {

/// Draws the letters of a `font` section into a texture and writes it with its `.fnt` description.
/// Lines of the section: `face "Noto Sans Bold" size=30 border=2`, `letters 32..383 8364`.
void writeFont(const Section& section, const Recipes&, const std::string& folder);

}
