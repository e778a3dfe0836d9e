#pragma once

#include <cstdint>
#include <string>

typedef struct _cairo_scaled_font cairo_scaled_font_t;
typedef struct _PangoFont PangoFont;
typedef struct _PangoFontDescription PangoFontDescription;

namespace engine::fonts {

/// Text of every size is shaped at this one and then scaled, since choosing fonts anew for each size takes long.
constexpr float shapedSize = 64;
/// The font of this name, with the default font behind it for missing letters and unknown names.
const PangoFontDescription* description(const std::string& name, bool bold);
/// A small number for each font that shaping has chosen.
std::uint16_t number(PangoFont* font);
/// That font for painting, so many pixels high.
cairo_scaled_font_t* painted(std::uint16_t number, float pixels);

}
