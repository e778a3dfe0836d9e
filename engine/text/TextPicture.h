#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/text/TextLayout.h"

namespace engine {

class Renderer;
class Shader;

/// Where the letters of a text stand on the glyph pages and where they are drawn. Made at the first drawing at a scale,
/// then shared by all equal texts.
class TextPicture {
public:
    struct Piece {
        float left, top, right, bottom;  // points from the text's upper left corner, y downwards
        float u0, v0, u1, v1;
        std::uint32_t glyph;
        std::uint16_t page;
        bool colored;
    };
    std::vector<Piece> pieces;

    /// Lives until the pages are begun anew or the scale changes.
    static const TextPicture* of(const TextLayout& layout, float scale, float rim);

private:
    void build(const TextLayout& layout);
    float m_scale = 0, m_rim = 0;
    unsigned m_generation = 0;
};

/// What a text is drawn with. Colours are premultiplied.
struct TextPaint {
    Color4 color;
    /// One for each letter of the layout, in place of `color`.
    const std::vector<Color4>* colors = nullptr;
    float rim = 0;
    Color4 rimColor;
    Point shadow;  // y upwards; none at (0, 0)
    Color4 shadowColor;
    /// Only this part shows, from the upper left corner, y downwards.
    std::optional<Rect> part;
    BlendFunc blend;
    Shader* shader = nullptr;
};

/// The way from here to the next whole pixel of the window, for what must be crisp; none in a turned or scaled node.
Point toWholePixels(const Renderer& renderer, Point at);

/// Draws the text into the current node's space. On an upright node of the window's own scale its letters fall on whole
/// pixels, so that they stay crisp wherever the node stands.
void drawText(Renderer& renderer, const TextLayout& layout, Point upperLeft, const TextPaint& paint);

}
