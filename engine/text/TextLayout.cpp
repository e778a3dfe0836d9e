/*
 * Computes where each glyph of a text goes, in points from the upper left corner, y downwards.
 * Texts are shaped with Pango at one fixed size and scaled to the wanted one, so wrapping does not
 * depend on hinting or resolution. Results are cached by text and style; sizes have a cache of
 * their own, which falls back on the layouts. The Pango layout and both caches are shared without
 * a lock, so calls must not overlap.
 */
#include "engine/text/TextLayout.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

#include "engine/text/Fonts.h"
#include "engine/text/Label.h"
#include "engine/text/RecentCache.h"

namespace engine {

namespace {

struct Key {
    std::string text;
    TextStyle style;
    bool operator==(const Key& other) const { return text == other.text && style == other.style; }
};

struct KeyHash {
    // Font, alignment and boldness are left out: texts that differ only in these share a hash, and
    // `Key::operator==` tells them apart.
    std::size_t operator()(const Key& key) const {
        const auto mix = [](std::size_t seed, float value) { return seed * 1000003 + std::hash<float>()(value); };
        std::size_t hash = std::hash<std::string>()(key.text);
        hash = mix(hash, key.style.fontSize);
        hash = mix(hash, key.style.dimensions.width);
        return mix(hash, key.style.dimensions.height);
    }
};

/// Returns the Pango layout that shapes all texts.
PangoLayout* shaper() {
    static PangoLayout* layout = [] {
        PangoContext* context = pango_font_map_create_context(pango_cairo_font_map_get_default());
        cairo_font_options_t* options = cairo_font_options_create();
        // Hinting would fit the widths to the pixels of the shaped size, which would be wrong
        // after scaling.
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        pango_cairo_context_set_font_options(context, options);
        cairo_font_options_destroy(options);
        // Do not round positions: sizes must not depend on the window's resolution.
        pango_context_set_round_glyph_positions(context, FALSE);
        PangoLayout* made = pango_layout_new(context);
        // Breaks between words, and inside a word only if it does not fit into a line by itself.
        pango_layout_set_wrap(made, PANGO_WRAP_WORD_CHAR);
        g_object_unref(context);
        return made;
    }();
    return layout;
}

constexpr char wordBreak[] = "\u200b";  // a zero-width space
// Without the terminating zero, because this is the number of bytes that each inserted break adds
// to the text.
constexpr std::size_t wordBreakSize = sizeof(wordBreak) - 1;

/// Whether a line may end at this character, or near it, in any case: at a blank, a Chinese character, an emoji or a flag, and in Thai,
/// whose words Pango finds without blanks.
bool canEndLine(gunichar character) {
    if (g_unichar_isspace(character)) return true;
    switch (g_unichar_break_type(character)) {
        case G_UNICODE_BREAK_IDEOGRAPHIC:
        case G_UNICODE_BREAK_EMOJI_BASE:
        case G_UNICODE_BREAK_REGIONAL_INDICATOR:
        case G_UNICODE_BREAK_COMPLEX_CONTEXT: return true;
        default: return false;
    }
}

/// Breaks words of more than 100 characters, because the time for wrapping a word grows with the square of its length. Returns the
/// positions of the inserted breaks.
std::vector<std::size_t> breakLongWords(std::string& text) {
    constexpr int longestWord = 100;
    std::vector<std::size_t> breaks;
    int length = 0;
    // After an insertion, this step passes over the break to the letter behind it, which then
    // counts as the first of the next piece. In 250 plain letters the breaks land at 100 and 203,
    // counted in the lengthened text.
    for (std::size_t at = 0; at < text.size(); at = g_utf8_next_char(&text[at]) - text.data()) {
        const gunichar character = g_utf8_get_char(&text[at]);
        // A combining mark must stay with its letter, so the break waits for the next other
        // character.
        if (length >= longestWord && !g_unichar_ismark(character)) {
            breaks.push_back(at);
            text.insert(at, wordBreak);
            length = 0;
        } else {
            length = canEndLine(character) ? 0 : length + 1;
        }
    }
    return breaks;
}

/// Appends the letters of a line, positioned from its left end, and returns its width. `unit` is the number of points in a Pango unit.
float takeLine(const PangoLayoutLine* line, std::uint16_t number, float baseline, float unit, std::vector<TextLayout::Glyph>& glyphs) {
    const auto points = [unit](int units) { return static_cast<float>(units) * unit; };
    float x = 0;
    for (GSList* node = line->runs; node; node = node->next) {
        const auto* run = static_cast<const PangoGlyphItem*>(node->data);
        // Taken for each run, because Pango switches to another font for characters that the
        // chosen one lacks.
        const std::uint16_t font = fonts::number(run->item->analysis.font);
        for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
            const PangoGlyphInfo& info = run->glyphs->glyphs[i];
            const float width = points(info.geometry.width);
            // Glyphs without a picture stay in the list as blanks, since their width still moves
            // the following ones.
            const bool shows = info.glyph != PANGO_GLYPH_EMPTY && !(info.glyph & PANGO_GLYPH_UNKNOWN_FLAG);
            // Clusters count from the start of the run, so its offset is added to get a position
            // in the whole text.
            const auto byte = static_cast<std::uint32_t>(run->item->offset + run->glyphs->log_clusters[i]);
            glyphs.push_back({shows ? info.glyph : TextLayout::blank, byte, font, number, x + points(info.geometry.x_offset),
                              baseline + points(info.geometry.y_offset), width});
            x += width;
        }
    }
    return x;
}

// Space before the text when `free` is left over: of 30 points, 0, 15 or 30.
float room(TextAlign align, float free) { return align == TextAlign::Left ? 0 : align == TextAlign::Center ? free / 2 : free; }

float room(VerticalAlign align, float free) {
    return align == VerticalAlign::Top ? 0 : align == VerticalAlign::Center ? std::round(free / 2) : free;
}

std::shared_ptr<const TextLayout> shape(const std::string& text, const TextStyle& style) {
    if (!g_utf8_validate_len(text.data(), text.size(), nullptr)) {
        char* valid = g_utf8_make_valid(text.data(), static_cast<gssize>(text.size()));
        const std::string mended(valid);
        g_free(valid);
        // The mended text is valid, so this goes only one level deep.
        return shape(mended, style);
    }
    auto layout = std::make_shared<TextLayout>();
    const float fontSize = std::min(style.fontSize, 1000.0f);
    // Negative dimensions count as 0, which means that this side fits the text.
    const Size box(std::max(0.0f, style.dimensions.width), std::max(0.0f, style.dimensions.height));
    layout->fontSize = fontSize;
    layout->size = box;
    // Written as a negation so that NaN ends here too. The result has no glyphs and the size of
    // the box.
    if (text.empty() || !(fontSize > 0)) return layout;

    const float unit = fontSize / fonts::shapedSize / PANGO_SCALE;
    PangoLayout* pango = shaper();
    pango_layout_set_font_description(pango, fonts::description(style.font, style.bold));
    // The box is converted to the scale of the shaped size; the cap keeps the value within an int,
    // and −1 turns wrapping off.
    pango_layout_set_width(pango, box.width > 0 ? static_cast<int>(std::min(box.width / unit, 1e9f)) : -1);
    std::string wrapped = text;
    const std::vector<std::size_t> breaks = box.width > 0 ? breakLongWords(wrapped) : std::vector<std::size_t>();
    pango_layout_set_text(pango, wrapped.data(), static_cast<int>(wrapped.size()));

    // At font size 20 a line is 23 high and the baseline lies at (23 + 14.2) / 2 = 18.6, which
    // leaves 4.4 points above and below a capital letter.
    const float lineHeight = std::max(1.0f, std::round(1.15f * fontSize));
    // Centre capital letters in the line, whatever the metrics of the font.
    const float baseline = (lineHeight + 0.71f * fontSize) / 2;
    // For example, a box of height 60 with lines of 23 gives 48.5 / 23 + 1, thus 3 lines: 14
    // points of the third fit. The first line is kept even in a lower box.
    int lines = pango_layout_get_line_count(pango);
    // Omit the lines that do not fit into the box. A line fits if at least half of its height does.
    if (box.height > 0) lines = std::clamp(static_cast<int>((box.height - lineHeight / 2) / lineHeight) + 1, 1, lines);

    // Lines can be aligned only when the longest is known, so their widths are kept for the second
    // pass.
    std::vector<float> widths;
    GSList* node = pango_layout_get_lines_readonly(pango);
    for (int i = 0; i < lines; ++i, node = node->next) {
        const float y = baseline + lineHeight * static_cast<float>(i);
        widths.push_back(takeLine(static_cast<PangoLayoutLine*>(node->data), static_cast<std::uint16_t>(i), y, unit, layout->glyphs));
    }
    const float height = lineHeight * static_cast<float>(lines);
    // The small deduction absorbs rounding errors: a width of 80.004 gives 80, not 81.
    if (box.width <= 0) layout->size.width = std::ceil(*std::max_element(widths.begin(), widths.end()) - 0.01f);
    if (box.height <= 0) layout->size.height = height;

    const float down = room(style.verticalAlign, std::max(0.0f, layout->size.height - height));
    for (TextLayout::Glyph& glyph : layout->glyphs) {
        // A line wider than the box starts at its left edge, whatever the alignment.
        glyph.x += room(style.align, std::max(0.0f, layout->size.width - widths[glyph.line]));
        glyph.y += down;
        // Removes the inserted breaks from the position, so that it refers to the text before
        // wrapping. With breaks at 100 and 203, byte 210 has two before it and becomes 210 − 6 =
        // 204.
        const auto before = std::lower_bound(breaks.begin(), breaks.end(), glyph.byte) - breaks.begin();
        glyph.byte -= static_cast<std::uint32_t>(before * wordBreakSize);
    }
    return layout;
}

}

std::shared_ptr<const TextLayout> TextLayout::of(const std::string& text, const TextStyle& style) {
    static auto* recent = new RecentCache<Key, std::shared_ptr<const TextLayout>, KeyHash>(100000);
    const Key key{text, style};
    if (const auto* known = recent->find(key)) return *known;
    auto layout = shape(text, style);
    // The cost grows with the glyphs, so long texts fill the cache sooner; the extra 10 makes
    // empty ones count too. Callers share ownership, so a layout in use outlives its entry.
    return recent->put(key, layout, layout->glyphs.size() + 10);
}

Size measureText(const std::string& text, const TextStyle& style) {
    static auto* recent = new RecentCache<Key, Size, KeyHash>(20000);
    const Key key{text, style};
    if (const Size* known = recent->find(key)) return *known;
    // A miss also stores the layout, so a label that is drawn soon after being measured usually
    // finds it ready.
    return recent->put(key, TextLayout::of(text, style)->size);
}

}
