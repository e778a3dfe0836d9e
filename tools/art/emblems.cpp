// Shapes for icons: paths, letters, stars, discs, and images of the emoji font.
#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

#include "tools/art/Shape.h"

namespace art {
namespace {

/// Paints the SVG path data of `d=`, which has coordinates from 0 to 100. The path is filled, or drawn as a line if `line=` gives its
/// width.
void paintPath(const Canvas& c) {
    const Colour colour = c.colour("fill", "ivory");
    cairo_save(c.brush);
    // Stretches the 100 units of the path to the canvas. The line width is scaled too: on a canvas
    // of 50 by 50 pixels, `line=10` is 5 pixels wide.
    cairo_scale(c.brush, c.width / 100, c.height / 100);
    svgPath(c.brush, c.line.text("d"));
    if (c.line.has("line")) {
        cairo_set_line_cap(c.brush, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_join(c.brush, CAIRO_LINE_JOIN_ROUND);
        strokeAlong(c.brush, colour, c.number("line", 10));
    } else {
        fillLit(c.brush, colour, 0, 100, c.number("relief", 0.25));
        cairo_new_path(c.brush);
    }
    cairo_restore(c.brush);
}

// Lays the text out at a fixed size, measures it, and scales it to the largest size that fits the
// canvas, centred and in proportion.
void paintText(const Canvas& c, const std::string& text, const std::string& font, bool coloured) {
    PangoLayout* layout = pango_cairo_create_layout(c.brush);
    PangoFontDescription* description = pango_font_description_from_string(font.c_str());
    pango_font_description_set_absolute_size(description, 100 * PANGO_SCALE);
    pango_layout_set_font_description(layout, description);
    pango_layout_set_text(layout, text.c_str(), -1);
    PangoRectangle drawn, logical;
    pango_layout_get_pixel_extents(layout, &drawn, &logical);
    // Letters are fitted by their visible ink, so that they fill the canvas without the font's
    // spacing. Emoji are fitted by their layout box.
    const PangoRectangle& box = coloured ? logical : drawn;
    // The lower limit of 1 prevents a division by zero for empty text. A box of 50 by 80 on a
    // canvas of 64 by 64 gets the scale 0.8 and becomes 40 by 64.
    const double scale = std::min(c.width / std::max(box.width, 1), c.height / std::max(box.height, 1));
    cairo_save(c.brush);
    cairo_translate(c.brush, c.width / 2, c.height / 2);
    cairo_scale(c.brush, scale, scale);
    // Cairo applies the latest transformation first: the centre of the box moves to the origin, is
    // scaled there, and then lands in the middle of the canvas.
    cairo_translate(c.brush, -box.x - box.width / 2.0, -box.y - box.height / 2.0);
    if (coloured) {
        // Colour glyphs must be shown directly, since an outline would lose their colours.
        pango_cairo_show_layout(c.brush, layout);
    } else {
        pango_cairo_layout_path(c.brush, layout);
        fillLit(c.brush, c.colour("fill", "ivory"), box.y, box.y + box.height, 0.2);
        cairo_new_path(c.brush);
    }
    cairo_restore(c.brush);
    pango_font_description_free(description);
    g_object_unref(layout);
}

void paintEmoji(const Canvas& c) { paintText(c, c.line.text("sign"), "Noto Color Emoji", true); }
void paintLetters(const Canvas& c) { paintText(c, c.line.text("text"), c.line.text("font", "Noto Serif Bold"), false); }

void paintStar(const Canvas& c) {
    const int points = static_cast<int>(c.number("points", 5));
    const double inner = c.number("inner", 0.45), x = c.width / 2, y = c.height / 2;
    // Corners alternate between the full reach and `inner`, starting at the top. Five points give
    // ten corners, 36 degrees apart.
    for (int i = 0; i < points * 2; ++i) {
        const double angle = M_PI * i / points - M_PI / 2, reach = i % 2 ? inner : 1;
        cairo_line_to(c.brush, x + std::cos(angle) * reach * x, y + std::sin(angle) * reach * y);
    }
    cairo_close_path(c.brush);
    fillLit(c.brush, c.colour("fill", "gold"), 0, c.height, 0.35);
    cairo_new_path(c.brush);
}

void paintDisc(const Canvas& c) {
    cairo_save(c.brush);
    // Scaling the unit circle makes an ellipse if the canvas is not square. The light therefore
    // runs from 0 to 2, not over the height in pixels.
    cairo_scale(c.brush, c.width / 2, c.height / 2);
    cairo_arc(c.brush, 1, 1, 1, 0, 2 * M_PI);
    fillLit(c.brush, c.colour("fill", "gold"), 0, 2, c.number("relief", 0.3));
    cairo_new_path(c.brush);
    cairo_restore(c.brush);
}

const ShapeEntry entries[] = {
    {"path", paintPath}, {"emoji", paintEmoji}, {"letters", paintLetters}, {"star", paintStar}, {"disc", paintDisc}};

}
}
