#pragma once

#include <cstdint>
#include <string>

typedef struct _cairo_scaled_font cairo_scaled_font_t;
typedef struct _PangoFont PangoFont;
typedef struct _PangoFontDescription PangoFontDescription;

namespace engine::fonts {

/// All text is shaped at this size and then scaled, because choosing fonts again for each size takes long.
constexpr float shapedSize = 64;
/// Returns the font of this name, with the default font as a fallback for missing letters and unknown names.
const PangoFontDescription* description(const std::string& name, bool bold);
/// Returns an id for a font that Pango has chosen while it shaped a text.
std::uint16_t number(PangoFont* font);
/// Returns the font with this id, at a size in pixels, for painting.
cairo_scaled_font_t* painted(std::uint16_t number, float pixels);

}
