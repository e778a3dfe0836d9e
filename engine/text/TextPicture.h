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

/// Drawable letters of a text: where each one is in the text, and where its image is on the texture pages (`GlyphPages`). Created when the
/// text is first drawn at a scale, then shared by all equal texts.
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

    /// Returns the letters of a text at this scale, or its outline if `rim` is not 0. The result is valid until the glyph pages are cleared
    /// or the scale changes.
    static const TextPicture* of(const TextLayout& layout, float scale, float rim);

private:
    void build(const TextLayout& layout);
    float m_scale = 0, m_rim = 0;
    unsigned m_generation = 0;
};

/// Colours and other options for drawing a text. Colours are premultiplied.
struct TextPaint {
    Color4 color;
    /// Colour of each letter of the layout, which replaces `color`; null to draw all letters in `color`.
    const std::vector<Color4>* colors = nullptr;
    float rim = 0;
    Color4 rimColor;
    Point shadow;  // offset of the shadow, y upwards; (0, 0) for no shadow
    Color4 shadowColor;
    /// Limits the drawing to this part of the text, measured from the upper left corner, y downwards.
    std::optional<Rect> part;
    BlendFunc blend;
    Shader* shader = nullptr;
};

/// Returns the offset from a point to the nearest whole pixel of the window, to make text and lines look sharp. 0 in a rotated node, and
/// along scaled axes.
Point toWholePixels(const Renderer& renderer, Point at);

/// Draws a text in the current node's space. If the node is neither rotated nor scaled, the text is aligned to whole pixels, which keeps
/// it sharp at any position.
void drawText(Renderer& renderer, const TextLayout& layout, Point upperLeft, const TextPaint& paint);

}
