#include "engine/text/TextPicture.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/Renderer.h"
#include "engine/run/Director.h"
#include "engine/text/GlyphPages.h"
#include "engine/text/Letters.h"

namespace engine {

namespace {

// Larger letters are painted at this size and enlarged, so that they fit the pages.
constexpr float largestPixels = 250;
// Letters smaller than this are placed horizontally at quarters of a pixel. For larger letters, whole pixels are good enough.
constexpr float wholePixelsFrom = 32;

/// Cuts a letter to the visible part of the text. Returns false if nothing of the letter is visible.
bool cut(TextPicture::Piece& piece, const Rect& part) {
    const auto narrow = [](float& low, float& high, float& fromLow, float& fromHigh, float least, float most) {
        const float each = (fromHigh - fromLow) / (high - low);
        if (high > most) fromHigh -= (high - most) * each, high = most;
        if (low < least) fromLow += (least - low) * each, low = least;
        return low < high;
    };
    return narrow(piece.left, piece.right, piece.u0, piece.u1, part.getMinX(), part.getMaxX()) &&
           narrow(piece.top, piece.bottom, piece.v0, piece.v1, part.getMinY(), part.getMaxY());
}

void add(Letters& letters, TextPicture::Piece piece, Point at, Color4 color, const std::optional<Rect>& part) {
    if (part && !cut(piece, *part)) return;
    const float left = at.x + piece.left, right = at.x + piece.right, top = at.y - piece.top, bottom = at.y - piece.bottom;
    letters.add(GlyphPages::shared().page(piece.page), {{{left, top, piece.u0, piece.v0, color},
                                                         {left, bottom, piece.u0, piece.v1, color},
                                                         {right, top, piece.u1, piece.v0, color},
                                                         {right, bottom, piece.u1, piece.v1, color}}});
}

}

const TextPicture* TextPicture::of(const TextLayout& layout, float scale, float rim) {
    GlyphPages& pages = GlyphPages::shared();
    auto& pictures = layout.pictures;
    for (auto& known : pictures) {
        if (known->m_scale == scale && known->m_rim == rim && known->m_generation == pages.generation()) return known.get();
    }
    auto picture = std::make_shared<TextPicture>();
    picture->m_scale = scale;
    picture->m_rim = rim;
    picture->build(layout);
    const auto isVoid = [&](const auto& old) { return old->m_generation != pages.generation() || old->m_scale != scale; };
    pictures.erase(std::remove_if(pictures.begin(), pictures.end(), isVoid), pictures.end());
    pictures.push_back(picture);
    return picture.get();
}

void TextPicture::build(const TextLayout& layout) {
    GlyphPages& pages = GlyphPages::shared();
    const float painted = std::min(m_scale, largestPixels / layout.fontSize);
    const float steps = layout.fontSize * painted < wholePixelsFrom ? 4 : 1;
    constexpr float side = GlyphPages::side;
    m_generation = pages.generation();
    bool again = true;
    for (std::size_t i = 0; i < layout.glyphs.size(); ++i) {
        const TextLayout::Glyph& letter = layout.glyphs[i];
        if (letter.index == TextLayout::blank) continue;
        const float x = std::round(letter.x * painted * steps) / steps, y = std::round(letter.y * painted);
        const GlyphPages::Glyph glyph =
            pages.glyph(letter.font, letter.index, layout.fontSize * painted, m_rim * painted, x - std::floor(x));
        if (m_generation != pages.generation()) {
            // The glyph pages were cleared, and with them the letters that this text has used so far. Start again, but only once: if a text
            // does not fit on all pages together, only its end is shown.
            m_generation = pages.generation();
            pieces.clear();
            if (std::exchange(again, false)) {
                i = static_cast<std::size_t>(-1);
                continue;
            }
        }
        if (!glyph.width) continue;
        const float left = std::floor(x) + glyph.left, top = y + glyph.top;
        pieces.push_back({left / painted, top / painted, (left + glyph.width) / painted, (top + glyph.height) / painted, glyph.x / side,
                          glyph.y / side, (glyph.x + glyph.width) / side, (glyph.y + glyph.height) / side, static_cast<std::uint32_t>(i),
                          glyph.page, glyph.colored});
    }
    std::stable_sort(pieces.begin(), pieces.end(), [](const Piece& a, const Piece& b) { return a.page < b.page; });
}

Point toWholePixels(const Renderer& renderer, Point at) {
    constexpr float nearly = 0.0001f;
    const Transform& space = renderer.transform();
    if (std::abs(space.b) > nearly || std::abs(space.c) > nearly) return {};
    const float scale = Director::getInstance()->getScaleFactor();
    const Point window = space.apply(at);
    const auto way = [scale](float place) { return std::round(place * scale) / scale - place; };
    return {std::abs(space.a - 1) < nearly ? way(window.x) : 0, std::abs(space.d - 1) < nearly ? way(window.y) : 0};
}

void drawText(Renderer& renderer, const TextLayout& layout, Point upperLeft, const TextPaint& paint) {
    if (layout.glyphs.empty()) return;
    const float scale = Director::getInstance()->getScaleFactor();
    const Point at = upperLeft + toWholePixels(renderer, upperLeft);
    const TextPicture* rim = paint.rim > 0 ? TextPicture::of(layout, scale, paint.rim) : nullptr;
    const unsigned generation = GlyphPages::shared().generation();
    const TextPicture* picture = TextPicture::of(layout, scale, 0);
    // If painting the letters has cleared the glyph pages, the outline from before is invalid: omit it in this frame.
    if (rim && generation != GlyphPages::shared().generation()) rim = nullptr;
    Letters letters(renderer, paint.blend, paint.shader);
    if (paint.shadow != Point()) {
        for (const TextPicture::Piece& piece : (rim ? rim : picture)->pieces)
            add(letters, piece, at + paint.shadow, paint.shadowColor, paint.part);
    }
    if (rim) {
        for (const TextPicture::Piece& piece : rim->pieces) add(letters, piece, at, paint.rimColor, paint.part);
    }
    for (const TextPicture::Piece& piece : picture->pieces) {
        const Color4 color = paint.colors ? (*paint.colors)[piece.glyph] : paint.color;
        // For letters with their own colours, such as emoji, use only the opacity of the text colour.
        add(letters, piece, at, piece.colored ? Color4(color.a, color.a, color.a, color.a) : color, paint.part);
    }
}

}
