#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

struct TextStyle;
class TextPicture;

/// System text broken into lines and letters: what a label measures and what it draws are the same. Places are in
/// points from the upper left corner, y downwards.
struct TextLayout {
    /// Takes room and shows nothing.
    static constexpr std::uint32_t blank = ~0u;
    struct Glyph {
        std::uint32_t index;
        std::uint32_t byte;  // where its character stands in the text
        std::uint16_t font;
        std::uint16_t line;
        float x, y;
        float width;
    };
    std::vector<Glyph> glyphs;
    Size size;
    float fontSize = 0;
    /// Kept here, so that equal texts share them.
    mutable std::vector<std::shared_ptr<const TextPicture>> pictures;

    /// From a cache when the same text was asked for lately.
    static std::shared_ptr<const TextLayout> of(const std::string& text, const TextStyle& style);
};

}
