/*
 * Chooses fonts through Pango and prepares them for painting with Cairo. `description` gives the
 * fonts to shape a text with, `number` turns a font that Pango picked into a small id, and
 * `painted` turns that id and a size into a Cairo font. The caches behind them are kept for the
 * whole run, so ids and returned pointers stay valid.
 */
#include "engine/text/Fonts.h"

#include <pango/pangocairo.h>

#include <map>
#include <set>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "engine/run/Application.h"

namespace engine::fonts {

namespace {

struct Used {
    PangoFont* font;
    std::map<float, cairo_scaled_font_t*> sizes;
};

// A font's id is its index here, so entries may be appended but not removed or reordered.
std::vector<Used>& used() {
    static auto* list = new std::vector<Used>;
    return *list;
}

bool isInstalled(const std::string& name) {
    // The families are listed once, at the first call; fonts installed later are not noticed.
    // Names must match exactly, including case.
    static const auto* names = [] {
        auto* found = new std::set<std::string>;
        PangoFontFamily** families = nullptr;
        int count = 0;
        pango_font_map_list_families(pango_cairo_font_map_get_default(), &families, &count);
        for (int i = 0; i < count; ++i) found->insert(pango_font_family_get_name(families[i]));
        // Frees just the array; the families in it belong to the font map.
        g_free(families);
        return found;
    }();
    return names->count(name) != 0;
}

/// Returns the font family for East Asian characters, which China, Taiwan, Japan and Korea draw differently.
const char* eastAsianFamily() {
    const std::string language = Application::getCurrentLanguage();
    if (language == "ja") return "Noto Sans CJK JP";
    if (language == "ko") return "Noto Sans CJK KR";
    if (language == "zh_TW") return "Noto Sans CJK TC";
    return "Noto Sans CJK SC";
}

}

const PangoFontDescription* description(const std::string& name, bool bold) {
    static auto* known = new std::map<std::tuple<std::string, bool, std::string>, PangoFontDescription*>;
    const std::string eastAsian = eastAsianFamily();
    // The East Asian family is part of the key, so a change of language leads to a new
    // description. A new entry starts as null and is filled below.
    PangoFontDescription*& entry = (*known)[{name, bold, eastAsian}];
    if (entry) return entry;
    entry = pango_font_description_new();
    // Pango tries the families in this order. For a name that is not installed, with Japanese as
    // the language, the list is "Noto Sans,Noto Sans CJK JP,sans".
    const std::string families = (isInstalled(name) ? name + "," : "") + "Noto Sans," + eastAsian + ",sans";
    pango_font_description_set_family(entry, families.c_str());
    pango_font_description_set_absolute_size(entry, shapedSize * PANGO_SCALE);
    pango_font_description_set_weight(entry, bold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL);
    return entry;
}

std::uint16_t number(PangoFont* font) {
    static auto* numbers = new std::unordered_map<PangoFont*, std::uint16_t>;
    auto known = numbers->find(font);
    if (known != numbers->end()) return known->second;
    // The reference keeps the font alive. Otherwise its address could be reused by another font,
    // which would then get the wrong id.
    used().push_back({PANGO_FONT(g_object_ref(font)), {}});
    return (*numbers)[font] = static_cast<std::uint16_t>(used().size() - 1);
}

// `number` must come from the function above. The cache owns the result, so callers must not
// destroy it.
cairo_scaled_font_t* painted(std::uint16_t number, float pixels) {
    Used& entry = used()[number];
    cairo_scaled_font_t*& font = entry.sizes[pixels];
    if (font) return font;
    cairo_scaled_font_t* original = pango_cairo_font_get_scaled_font(PANGO_CAIRO_FONT(entry.font));
    cairo_matrix_t matrix, identity;
    cairo_scaled_font_get_font_matrix(original, &matrix);
    cairo_matrix_init_identity(&identity);
    const float factor = pixels / shapedSize;
    // Scales all four parts, so that a slant in the matrix survives. For 32 pixels the factor is
    // 0.5.
    matrix.xx *= factor, matrix.xy *= factor, matrix.yx *= factor, matrix.yy *= factor;
    cairo_font_options_t* options = cairo_font_options_create();
    // Grey smoothing keeps the colour channels equal; `GlyphPages` takes unequal channels as a
    // sign of a coloured letter.
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    // Align the letters' shapes vertically to whole pixels, but keep their measured widths.
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_SLIGHT);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    font = cairo_scaled_font_create(cairo_scaled_font_get_font_face(original), &matrix, &identity, options);
    cairo_font_options_destroy(options);
    return font;
}

}
