// Shapes for panels, buttons, bars and frames. The game stretches most of these images in the middle: a recipe must make them so large that
// their corners take at most a third of the width.
#include <algorithm>
#include <cmath>

#include "tools/art/Shape.h"

namespace art {
namespace {

void paintPlain(const Canvas& c) {
    roundedBox(c.brush, 0, 0, c.width, c.height, c.number("radius", 0));
    setColour(c.brush, c.colour("fill", "ffffff"));
    cairo_fill(c.brush);
}

/// Paints a box with a dark line around it, a metal rim, and a face that is lit from above.
void framedBox(const Canvas& c, double inset, double radius, const Colour& rim, double rimWidth, const Colour& face, double relief) {
    const double width = c.width - 2 * inset, height = c.height - 2 * inset;
    roundedBox(c.brush, inset, inset, width, height, radius);
    setColour(c.brush, ink);
    cairo_fill(c.brush);
    roundedBox(c.brush, inset + 2, inset + 2, width - 4, height - 4, radius - 2);
    fillLit(c.brush, rim, inset, c.height - inset, 0.35);
    cairo_new_path(c.brush);
    const double edge = inset + 2 + rimWidth;
    roundedBox(c.brush, edge, edge, c.width - 2 * edge, c.height - 2 * edge, radius - 2 - rimWidth);
    setColour(c.brush, ink);
    cairo_fill(c.brush);
    roundedBox(c.brush, edge + 1.5, edge + 1.5, c.width - 2 * edge - 3, c.height - 2 * edge - 3, radius - 3.5 - rimWidth);
    fillLit(c.brush, face, edge, c.height - edge, relief);
    cairo_new_path(c.brush);
}

void paintRivet(const Canvas& c, double x, double y, double radius, const Colour& metal) {
    cairo_arc(c.brush, x, y, radius + 1.5, 0, 2 * M_PI);
    setColour(c.brush, ink);
    cairo_fill(c.brush);
    cairo_pattern_t* shine = cairo_pattern_create_radial(x - radius * 0.4, y - radius * 0.4, 0, x, y, radius);
    const Colour light = metal.lit(0.7), dark = metal.lit(-0.3);
    cairo_pattern_add_color_stop_rgb(shine, 0, light.red, light.green, light.blue);
    cairo_pattern_add_color_stop_rgb(shine, 1, dark.red, dark.green, dark.blue);
    cairo_set_source(c.brush, shine);
    cairo_arc(c.brush, x, y, radius, 0, 2 * M_PI);
    cairo_fill(c.brush);
    cairo_pattern_destroy(shine);
}

/// Paints the background of a popup: a face in a metal rim. With `rivets=`, it has a rivet at this distance from each corner.
void paintPanel(const Canvas& c) {
    const Colour rim = c.colour("rim", "gold");
    const double radius = c.number("radius", 16), width = c.number("rimWidth", 4);
    framedBox(c, 0, radius, rim, width, c.colour("fill", "walnut"), c.number("relief", 0.06));
    const double inner = width + 6;
    roundedBox(c.brush, inner, inner, c.width - 2 * inner, c.height - 2 * inner, radius - inner + 2);
    strokeAlong(c.brush, rim.withAlpha(0.25), 1);
    if (!c.line.has("rivets")) return;
    const double corner = c.number("rivets", 12);
    for (const double x : {corner, c.width - corner})
        for (const double y : {corner, c.height - corner}) paintRivet(c, x, y, 4, rim);
}

/// Paints a button: pressed with `state=down`, disabled with `state=off`, and otherwise in its normal state.
void paintButton(const Canvas& c) {
    const std::string state = c.line.text("state");
    Colour face = c.colour("fill", "green");
    Colour rim = c.colour("rim", "gold");
    if (state == "off") {
        const double light = face.red * 0.3 + face.green * 0.5 + face.blue * 0.2;
        face = {light * 0.9, light * 0.88, light * 0.85, 1};
        rim = {0.55, 0.52, 0.48, 1};
    }
    const double radius = c.number("radius", 14);
    if (state == "down") {
        framedBox(c, 0, radius, rim.lit(-0.2), 2.5, face.lit(-0.22), -0.12);
        return;
    }
    framedBox(c, 0, radius, rim, 2.5, face, 0.22);
    // Paint light along the upper edge and shade along the lower one.
    const double edge = 7;
    roundedBox(c.brush, edge, edge, c.width - 2 * edge, (c.height - 2 * edge) * 0.46, radius - edge);
    cairo_pattern_t* shine = cairo_pattern_create_linear(0, edge, 0, c.height / 2);
    cairo_pattern_add_color_stop_rgba(shine, 0, 1, 1, 1, state == "off" ? 0.15 : 0.42);
    cairo_pattern_add_color_stop_rgba(shine, 1, 1, 1, 1, 0.04);
    cairo_set_source(c.brush, shine);
    cairo_fill(c.brush);
    cairo_pattern_destroy(shine);
    roundedBox(c.brush, edge, c.height - edge - 4, c.width - 2 * edge, 4, 2);
    setColour(c.brush, {0, 0, 0, 0.18});
    cairo_fill(c.brush);
}

/// Paints a recess in the surface, for edit boxes, check boxes and the background of bars.
void paintWell(const Canvas& c) {
    const double radius = c.number("radius", 8);
    const Colour face = c.colour("fill", "coal");
    roundedBox(c.brush, 0, 0, c.width, c.height, radius);
    setColour(c.brush, c.colour("rim", "bronze"));
    cairo_fill(c.brush);
    roundedBox(c.brush, 1.5, 1.5, c.width - 3, c.height - 3, radius - 1.5);
    setColour(c.brush, ink);
    cairo_fill(c.brush);
    roundedBox(c.brush, 3, 3, c.width - 6, c.height - 6, radius - 3);
    fillLit(c.brush, face, 0, c.height, -0.2);
    cairo_new_path(c.brush);
}

void paintBar(const Canvas& c) {
    const double radius = std::min(c.number("radius", c.height / 2), c.height / 2);
    const Colour face = c.colour("fill", "green");
    roundedBox(c.brush, 0, 0, c.width, c.height, radius);
    fillLit(c.brush, face, 0, c.height, 0.3);
    cairo_new_path(c.brush);
    roundedBox(c.brush, 2, 1.5, c.width - 4, c.height * 0.38, radius * 0.7);
    setColour(c.brush, {1, 1, 1, 0.35});
    cairo_fill(c.brush);
}

/// Paints the background of a list row, which is lighter than the panel and has a thin rim.
void paintRow(const Canvas& c) {
    const double radius = c.number("radius", 8);
    roundedBox(c.brush, 0, 0, c.width, c.height, radius);
    setColour(c.brush, ink.withAlpha(0.8));
    cairo_fill(c.brush);
    roundedBox(c.brush, 1.5, 1.5, c.width - 3, c.height - 3, radius - 1.5);
    fillLit(c.brush, c.colour("fill", "leather"), 0, c.height, 0.1);
    cairo_new_path(c.brush);
    roundedBox(c.brush, 2.5, 2.5, c.width - 5, c.height - 5, radius - 2.5);
    strokeAlong(c.brush, c.colour("rim", "gold").withAlpha(0.28), 1);
}

/// Paints the square behind an item, in the colour of the item's quality.
void paintSlot(const Canvas& c) {
    const Colour face = c.colour("fill", "grey");
    const double radius = c.number("radius", c.width * 0.12);
    framedBox(c, 0, radius, face.lit(0.25), c.width * 0.035, face.lit(-0.35), 0);
    const double edge = 4 + c.width * 0.035;
    cairo_pattern_t* light = cairo_pattern_create_radial(c.width * 0.4, c.height * 0.35, 0, c.width / 2, c.height / 2, c.width * 0.65);
    const Colour bright = face.lit(0.25);
    cairo_pattern_add_color_stop_rgba(light, 0, bright.red, bright.green, bright.blue, 0.95);
    cairo_pattern_add_color_stop_rgba(light, 1, bright.red, bright.green, bright.blue, 0);
    roundedBox(c.brush, edge, edge, c.width - 2 * edge, c.height - 2 * edge, radius - edge);
    cairo_set_source(c.brush, light);
    cairo_fill(c.brush);
    cairo_pattern_destroy(light);
}

/// Paints a round metal medal, for round buttons, badges and emblems.
void paintMedal(const Canvas& c) {
    const double x = c.width / 2, y = c.height / 2, radius = std::min(x, y);
    const Colour rim = c.colour("rim", "gold"), face = c.colour("fill", "walnut");
    const double width = c.number("rimWidth", std::max(2.0, radius * 0.1));
    const auto disc = [&](double r) { cairo_arc(c.brush, x, y, std::max(r, 0.5), 0, 2 * M_PI); };
    disc(radius);
    setColour(c.brush, ink);
    cairo_fill(c.brush);
    disc(radius - 1.5);
    fillLit(c.brush, rim, 0, c.height, 0.4);
    cairo_new_path(c.brush);
    disc(radius - 1.5 - width);
    setColour(c.brush, ink);
    cairo_fill(c.brush);
    disc(radius - 2.5 - width);
    fillLit(c.brush, face, y - radius, y + radius, 0.25);
    cairo_new_path(c.brush);
}

/// Paints a ribbon with notched ends, for titles.
void paintRibbon(const Canvas& c) {
    const double w = c.width, h = c.height, notch = h * 0.32;
    const Colour face = c.colour("fill", "crimson");
    const auto outline = [&](double in) {
        cairo_move_to(c.brush, in * 1.6, in);
        cairo_line_to(c.brush, w - in * 1.6, in);
        cairo_line_to(c.brush, w - notch - in * 0.6, h / 2);
        cairo_line_to(c.brush, w - in * 1.6, h - in);
        cairo_line_to(c.brush, in * 1.6, h - in);
        cairo_line_to(c.brush, notch + in * 0.6, h / 2);
        cairo_close_path(c.brush);
    };
    outline(0);
    setColour(c.brush, ink);
    cairo_fill(c.brush);
    outline(2);
    fillLit(c.brush, c.colour("rim", "gold"), 0, h, 0.3);
    cairo_new_path(c.brush);
    outline(5);
    fillLit(c.brush, face, 0, h, 0.18);
    cairo_new_path(c.brush);
}

/// Paints a light that fades out from the middle.
void paintGlow(const Canvas& c) {
    const Colour colour = c.colour("fill", "ffffff");
    cairo_save(c.brush);
    cairo_scale(c.brush, c.width / 2, c.height / 2);
    cairo_pattern_t* light = cairo_pattern_create_radial(1, 1, 0, 1, 1, 1);
    const double core = c.number("core", 0);
    for (int i = 0; i <= 8; ++i) {
        const double t = i / 8.0;
        cairo_pattern_add_color_stop_rgba(light, core + t * (1 - core), colour.red, colour.green, colour.blue,
                                          colour.alpha * std::pow(1 - t, 1.8));
    }
    cairo_set_source(c.brush, light);
    cairo_rectangle(c.brush, 0, 0, 2, 2);
    cairo_fill(c.brush);
    cairo_pattern_destroy(light);
    cairo_restore(c.brush);
}

/// Paints a gradient from the colour `from=` to the colour `to=`. It runs downwards, or to the right with `across`.
void paintFade(const Canvas& c) {
    const Colour from = c.colour("from", "000000"), to = c.colour("to", "00000000");
    const bool across = c.line.has("across");
    cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, across ? c.width : 0, across ? 0 : c.height);
    cairo_pattern_add_color_stop_rgba(fade, 0, from.red, from.green, from.blue, from.alpha);
    cairo_pattern_add_color_stop_rgba(fade, 1, to.red, to.green, to.blue, to.alpha);
    cairo_set_source(c.brush, fade);
    roundedBox(c.brush, 0, 0, c.width, c.height, c.number("radius", 0));
    cairo_fill(c.brush);
    cairo_pattern_destroy(fade);
}

/// Paints a thin line that fades out at both ends.
void paintRule(const Canvas& c) {
    const Colour colour = c.colour("fill", "gold");
    cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, c.width, 0);
    for (const double at : {0.0, 0.2, 0.8, 1.0})
        cairo_pattern_add_color_stop_rgba(fade, at, colour.red, colour.green, colour.blue, at > 0 && at < 1 ? colour.alpha : 0);
    cairo_set_source(c.brush, fade);
    cairo_rectangle(c.brush, 0, 0, c.width, c.height);
    cairo_fill(c.brush);
    cairo_pattern_destroy(fade);
}

const ShapeEntry entries[] = {{"plain", paintPlain},   {"panel", paintPanel}, {"button", paintButton}, {"well", paintWell},
                              {"bar", paintBar},       {"row", paintRow},     {"slot", paintSlot},     {"medal", paintMedal},
                              {"ribbon", paintRibbon}, {"light", paintGlow},  {"fade", paintFade},     {"rule", paintRule}};

}
}
