/*
 * Renders a bitmap font as a PNG texture and a .fnt text file that tells where each letter lies in
 * it. `writeFont` first measures the letters, then packs them into rows, and only then creates the
 * texture, because its height depends on the packing. One `Face` serves both measuring and
 * drawing, so the sizes agree. `Letter` carries the results from step to step.
 */
#include "tools/art/Font.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <vector>

#include "tools/art/Shape.h"

namespace art {
namespace {

// `drawn` is the ink rectangle relative to the layout's origin. `width` and `height` add the rim
// on both sides, and stay 0 for a letter without ink, such as the space, which still has an
// advance.
struct Letter {
    gunichar code = 0;
    PangoRectangle drawn{};
    int advance = 0;
    int x = 0, y = 0, width = 0, height = 0;
};

/// Pango layout in the font of the section, reused for one letter after another.
class Face {
public:
    Face(cairo_t* brush, const Line& line) : m_layout(pango_cairo_create_layout(brush)) {
        PangoFontDescription* description = pango_font_description_from_string(line.word(1).c_str());
        // An absolute size is in pixels, independent of the resolution, and Pango counts it in
        // units of 1/PANGO_SCALE.
        pango_font_description_set_absolute_size(description, line.number("size", 30) * PANGO_SCALE);
        pango_layout_set_font_description(m_layout, description);
        pango_font_description_free(description);
    }
    ~Face() { g_object_unref(m_layout); }
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    // Returns the one shared layout, so the result holds only until the next call, and the caller
    // must not release it.
    PangoLayout* show(gunichar code) const {
        // A code takes up to six bytes in UTF-8. The conversion writes no final zero; the zeroed
        // array supplies it.
        char text[7] = {};
        g_unichar_to_utf8(code, text);
        pango_layout_set_text(m_layout, text, -1);
        return m_layout;
    }

private:
    PangoLayout* m_layout;
};

// Reads single codes and ranges from the "letters" lines: "65..90" gives 65 to 90, because `stoi`
// stops at the first dot. Codes that cannot be printed are left out, and repeated ones stay
// repeated.
std::vector<gunichar> lettersOf(const Section& section) {
    std::vector<gunichar> codes;
    for (const auto& entry : section.entries) {
        if (entry.line.word(0) != "letters") continue;
        for (std::size_t i = 1; i < entry.line.wordCount(); ++i) {
            const std::string word = entry.line.word(i);
            const auto dots = word.find("..");
            const int first = std::stoi(word), last = dots == std::string::npos ? first : std::stoi(word.substr(dots + 2));
            for (int code = first; code <= last; ++code)
                if (g_unichar_isprint(static_cast<gunichar>(code)) || code == 32) codes.push_back(static_cast<gunichar>(code));
        }
    }
    return codes;
}

void drawLetter(const Picture& texture, const Face& face, const Letter& letter, const Line& style, double border) {
    cairo_t* brush = texture.brush();
    cairo_save(brush);
    // Puts the top left corner of the ink one rim inside the letter's cell. With x = 1, a border
    // of 2 and drawn.x = 2, the shift is 2, so the ink starts at 4.
    cairo_translate(brush, letter.x + std::ceil(border) + 1 - letter.drawn.x, letter.y + std::ceil(border) + 1 - letter.drawn.y);
    PangoLayout* layout = face.show(letter.code);
    pango_cairo_layout_path(brush, layout);
    if (border > 0) {
        setColour(brush, style.colour("ink", "1c0f08"));
        cairo_set_line_join(brush, CAIRO_LINE_JOIN_ROUND);
        // A stroke is centred on the outline, so half of its width falls inside the letter, where
        // the fill later covers it. Doubling leaves the full border outside.
        cairo_set_line_width(brush, border * 2);
        cairo_stroke_preserve(brush);
    }
    if (style.has("from")) {
        // The fade spans this letter's own ink, not the line height. The colours stay constant
        // above 20% and below 90% of it.
        const double top = letter.drawn.y, bottom = letter.drawn.y + letter.drawn.height;
        const Colour from = style.colour("from", "ffffff"), to = style.colour("to", "ffffff");
        cairo_pattern_t* fade = cairo_pattern_create_linear(0, top, 0, bottom);
        cairo_pattern_add_color_stop_rgb(fade, 0.2, from.red, from.green, from.blue);
        cairo_pattern_add_color_stop_rgb(fade, 0.9, to.red, to.green, to.blue);
        cairo_set_source(brush, fade);
        // The brush holds its own reference to the pattern, so ours can go before the fill.
        cairo_pattern_destroy(fade);
    } else {
        setColour(brush, {1, 1, 1, 1});
    }
    cairo_fill(brush);
    cairo_restore(brush);
}

}

// The first entry of the section sets the style and must exist; the second word of the heading is
// the output path without its extension.
void writeFont(const Section& section, const Recipes&, const std::string& folder) {
    const Line& style = section.entries.front().line;
    const double size = style.number("size", 30), border = style.number("border", 0);
    // The extra pixel leaves room for smoothed edges. This must match the shift in `drawLetter`: a
    // border of 1.5 gives 3 in both.
    const int rim = static_cast<int>(std::ceil(border)) + 1;
    const int lineHeight = static_cast<int>(std::lround(size * 1.15));

    // Measuring needs a brush but draws nothing, so one pixel is enough.
    const Picture measure(1, 1);
    const Face face(measure.brush(), style);
    std::vector<Letter> letters;
    int ascent = 0;
    for (const gunichar code : lettersOf(section)) {
        Letter letter;
        letter.code = code;
        PangoRectangle logical;
        PangoLayout* layout = face.show(code);
        // Skips letters that no available font contains, so that no placeholder boxes get into the
        // texture.
        if (pango_layout_get_unknown_glyphs_count(layout) > 0) continue;
        pango_layout_get_pixel_extents(layout, &letter.drawn, &logical);
        ascent = pango_layout_get_baseline(layout) / PANGO_SCALE;
        letter.advance = logical.width + static_cast<int>(style.number("spacing", 0));
        letter.width = letter.drawn.width ? letter.drawn.width + 2 * rim : 0;
        letter.height = letter.drawn.width ? letter.drawn.height + 2 * rim : 0;
        letters.push_back(letter);
    }

    const int width = static_cast<int>(style.number("width", 512));
    int x = 1, y = 1, rowHeight = 0;
    for (auto& letter : letters) {
        // Starts a new row below the tallest letter of the current one. At a width of 512, a
        // letter 20 wide no longer fits at x = 500. The one-pixel gaps keep neighbours apart when
        // the texture is scaled.
        if (x + letter.width + 1 > width) {
            x = 1;
            y += rowHeight + 1;
            rowHeight = 0;
        }
        letter.x = x;
        letter.y = y;
        x += letter.width + 1;
        rowHeight = std::max(rowHeight, letter.height);
    }
    // Rounds up to a multiple of 4 that is greater than the used height: 91 becomes 92, and 92
    // becomes 96.
    const Picture texture(width, (y + rowHeight + 4) / 4 * 4);
    for (const auto& letter : letters)
        if (letter.width) drawLetter(texture, face, letter, style, border);

    const std::string path = folder + "/" + section.heading.word(1);
    // The .fnt file refers to the picture by its bare name, since both lie in the same folder.
    const std::string name = path.substr(path.rfind('/') + 1);
    texture.save(path + ".png");

    // Use the same baseline as system text, so that both kinds of label are aligned.
    const int base = static_cast<int>(std::lround(lineHeight * 0.8));
    std::ofstream file(path + ".fnt");
    file << "info face=\"" << name << "\" size=" << size
         << " bold=1 italic=0 charset=\"\" unicode=1 stretchH=100 smooth=1 aa=1 padding=0,0,0,0 spacing=1,1\n"
         << "common lineHeight=" << lineHeight << " base=" << base << " scaleW=" << width << " scaleH=" << texture.height()
         << " pages=1 packed=0\npage id=0 file=\"" << name << ".png\"\nchars count=" << letters.size() << "\n";
    // The offsets take the rim back off, so that a border does not shift the text, and move the
    // measured baseline to `base`. With base 37, ascent 35, drawn.y 8 and rim 3, yoffset is 7.
    for (const auto& letter : letters)
        file << "char id=" << letter.code << " x=" << letter.x << " y=" << letter.y << " width=" << letter.width
             << " height=" << letter.height << " xoffset=" << letter.drawn.x - (letter.width ? rim : 0)
             << " yoffset=" << base - ascent + letter.drawn.y - (letter.width ? rim : 0) << " xadvance=" << letter.advance
             << " page=0 chnl=0\n";
}

}
