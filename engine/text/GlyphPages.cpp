/*
 * Paints letters with Cairo and packs them into shared texture pages. `glyph` looks a letter up
 * and calls `paint` if it is new; `paint` draws it on a small surface of its own, and `place`
 * copies the pixels to the next free spot, row by row. `addPage` starts another page or, at the
 * maximum, clears everything and raises the generation. Empty pixels for the next page are
 * allocated ahead of time on another thread.
 */
#include "engine/text/GlyphPages.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>

#include "engine/text/Fonts.h"

namespace engine {

namespace {

// Maximum number of pages, enough for all the different letters that one screen shows. When these pages are full, all of them are cleared.
constexpr std::size_t mostPages = 8;
// Larger images are cropped to this, so that any letter fits on an empty page.
constexpr int largestGlyph = GlyphPages::side / 2;
// Letters are painted at steps of a quarter of a pixel.
constexpr int shifts = 4;

/// Converts Cairo's pixels, which are ARGB numbers, to RGBA bytes for OpenGL.
std::vector<std::uint8_t> rgbaOf(cairo_surface_t* surface, int width, int height, bool& colored) {
    cairo_surface_flush(surface);
    const unsigned char* pixels = cairo_image_surface_get_data(surface);
    // Rows of the surface may be longer than `width` pixels, so they are found by the stride.
    const int stride = cairo_image_surface_get_stride(surface);
    std::vector<std::uint8_t> rgba(static_cast<std::size_t>(width * height) * 4);
    std::uint8_t* to = rgba.data();
    for (int y = 0; y < height; ++y) {
        const auto* from = reinterpret_cast<const std::uint32_t*>(pixels + y * stride);
        for (int x = 0; x < width; ++x, to += 4) {
            const std::uint32_t argb = from[x];
            to[0] = static_cast<std::uint8_t>(argb >> 16);
            to[1] = static_cast<std::uint8_t>(argb >> 8);
            to[2] = static_cast<std::uint8_t>(argb);
            to[3] = static_cast<std::uint8_t>(argb >> 24);
            // Letters are painted in white and multiplied by alpha, so a half-covered pixel has
            // 128 in every channel. Red or blue that differs from alpha comes from a letter with
            // its own colours.
            colored |= to[0] != to[3] || to[2] != to[3];
        }
    }
    return rgba;
}

}

GlyphPages& GlyphPages::shared() {
    static auto* pages = new GlyphPages;
    return *pages;
}

std::size_t GlyphPages::KeyHash::operator()(const Key& key) const {
    std::size_t hash = key.index * 2654435761u + key.font * 97u + key.shift;
    hash = hash * 1000003 + std::hash<float>()(key.pixels);
    return hash * 1000003 + std::hash<float>()(key.rim);
}

const GlyphPages::Glyph& GlyphPages::glyph(std::uint16_t font, std::uint32_t index, float pixels, float rim, float shift) {
    // `shift` must be from 0 to below 1. A shift of 0.6 becomes step 2 and is painted at 0.5.
    const Key key{index, font, static_cast<std::uint8_t>(shift * shifts), pixels, rim};
    auto known = m_glyphs.find(key);
    if (known != m_glyphs.end()) return known->second;
    // The letter is painted before the map is touched again, because painting may clear the map
    // through `addPage`. A reference taken earlier would then be invalid.
    const Glyph painted = paint(key);
    return m_glyphs[key] = painted;
}

GlyphPages::Glyph GlyphPages::paint(const Key& key) {
    cairo_scaled_font_t* font = fonts::painted(key.font, key.pixels);
    cairo_glyph_t letter{key.index, 0, 0};
    cairo_text_extents_t extents;
    cairo_scaled_font_glyph_extents(font, &letter, 1, &extents);
    Glyph glyph;
    // Letters without an image, such as spaces, keep width 0 and are cached without taking room on
    // a page.
    if (!(extents.width > 0 && extents.height > 0)) return glyph;
    const double border = std::ceil(key.rim) + 1;
    const double left = std::floor(extents.x_bearing - border), top = std::floor(extents.y_bearing - border);
    // The extra pixel leaves room for the shift. With bearing 1.2, width 10 and no rim, `border`
    // is 1 and `left` is 0, so 13.2 is rounded up to 14.
    const int width = std::min(largestGlyph, static_cast<int>(std::ceil(extents.x_bearing + extents.width + border + 1 - left)));
    const int height = std::min(largestGlyph, static_cast<int>(std::ceil(extents.y_bearing + extents.height + border - top)));

    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = cairo_create(surface);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_set_scaled_font(cairo, font);
    letter.x = -left + static_cast<double>(key.shift) / shifts;
    letter.y = -top;
    if (key.rim > 0) {
        cairo_glyph_path(cairo, &letter, 1);
        // Half of a stroke lies inside the shape, so a rim of 3 needs a line of 6. The fill covers
        // the inside and preserves the path for the stroke.
        cairo_set_line_width(cairo, 2 * key.rim);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_fill_preserve(cairo);
        cairo_stroke(cairo);
    } else {
        cairo_show_glyphs(cairo, &letter, 1);
    }
    cairo_destroy(cairo);
    const std::vector<std::uint8_t> rgba = rgbaOf(surface, width, height, glyph.colored);
    cairo_surface_destroy(surface);
    glyph.left = static_cast<std::int16_t>(left);
    glyph.top = static_cast<std::int16_t>(top);
    place(glyph, width, height, rgba);
    return glyph;
}

void GlyphPages::prepare() {
    if (!m_next.valid()) m_next = std::async(std::launch::async, [] { return std::vector<std::uint8_t>(side * side * 4); });
}

void GlyphPages::place(Glyph& glyph, int width, int height, const std::vector<std::uint8_t>& rgba) {
    if (m_pages.empty()) addPage();
    // With x at 1000, a letter 30 wide would end at 1030, beyond 1024, so it starts a new row
    // below the tallest letter of this one.
    if (m_pages.back().x + width > side) {
        Page& page = m_pages.back();
        page.x = 0;
        page.y += page.rowHeight;
        page.rowHeight = 0;
    }
    if (m_pages.back().y + height > side) addPage();
    // Taken again, because `addPage` may have moved or cleared the pages.
    Page& page = m_pages.back();
    glyph.page = static_cast<std::uint16_t>(m_pages.size() - 1);
    glyph.x = static_cast<std::int16_t>(page.x);
    glyph.y = static_cast<std::int16_t>(page.y);
    glyph.width = static_cast<std::int16_t>(width);
    glyph.height = static_cast<std::int16_t>(height);
    page.texture->write(page.x, page.y, width, height, rgba.data());
    page.x += width;
    page.rowHeight = std::max(page.rowHeight, height);
    // Starts early, in the lower half of the page, so that the pixels are probably ready when the
    // page is full.
    if (page.y > side / 2) prepare();
}

void GlyphPages::addPage() {
    if (m_pages.size() == mostPages) {
        m_pages.clear();
        // The letters refer to pages by index, so they must go together with the pages.
        m_glyphs.clear();
        ++m_generation;
    }
    // Does nothing if the pixels are already on their way. `get` below needs a valid future, waits
    // if necessary, and leaves `m_next` empty for the next call.
    prepare();
    Page page;
    page.texture = Texture::createWithImage(Image::createWithPixels(side, side, m_next.get()));
    m_pages.push_back(page);
}

}
