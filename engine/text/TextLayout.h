#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

struct TextStyle;
class TextPicture;

/// System text, broken into lines and positioned letters. Labels use it both to measure and to draw. Positions are in points from the upper
/// left corner, y downwards.
struct TextLayout {
    /// Value of `Glyph::index` for a letter that takes space but shows nothing.
    static constexpr std::uint32_t blank = ~0u;
    struct Glyph {
        std::uint32_t index;
        std::uint32_t byte;  // position of its character in the text
        std::uint16_t font;
        std::uint16_t line;
        float x, y;
        float width;
    };
    std::vector<Glyph> glyphs;
    Size size;
    float fontSize = 0;
    /// Letters and outlines as they were last drawn. They are cached in the layout, so that all labels with this text share them.
    mutable std::vector<std::shared_ptr<const TextPicture>> pictures;

    /// Returns a layout, from a cache if the same text was requested recently.
    static std::shared_ptr<const TextLayout> of(const std::string& text, const TextStyle& style);
};

}
