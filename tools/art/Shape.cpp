/*
 * Paints frames from lines of a recipe and provides the path functions that shapes share.
 * `paintFrame` creates the picture and calls `paintLayer` for each shape, which looks up the
 * painting function in the table that `ShapeEntry` objects fill. Each shape is painted in a layer
 * as large as the frame, gets its effects there, and is then drawn over the earlier ones, so the
 * order of the lines decides what is on top.
 */
#include "tools/art/Shape.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

namespace art {

const Colour ink{0.17, 0.09, 0.05, 1};

std::map<std::string, ShapeEntry::Paint>& ShapeEntry::table() {
    // Created on the first call. Shapes register from constructors of static objects, whose order
    // across source files is not defined, so a plain global map might not exist yet.
    static std::map<std::string, Paint> shapes;
    return shapes;
}

namespace {

/// Returns the part of a layer that is inside a rounded box. `within` contains the distance of the box from the image's edge, and
/// optionally the radius of its corners.
Picture clipped(const Picture& layer, const std::vector<double>& within) {
    Picture result(layer.width(), layer.height());
    // The box is measured from the edges of the whole layer, not of the shape. In a layer of 100 x
    // 80, a rim of 10 leaves 80 x 60, with corners of radius 6 by default.
    const double rim = within.at(0);
    roundedBox(result.brush(), rim, rim, layer.width() - 2 * rim, layer.height() - 2 * rim, within.size() > 1 ? within[1] : rim * 0.6);
    cairo_clip(result.brush());
    result.draw(layer, 0, 0);
    return result;
}

/// Paints a shape in its own picture, so that outline, shadow and rotation apply only to this shape.
void paintLayer(const Picture& frame, const Line& line, const std::string& shape, const Recipes& recipes) {
    const auto found = ShapeEntry::table().find(shape);
    if (found == ShapeEntry::table().end()) throw std::runtime_error("no shape: " + shape);
    const auto size = line.numbers("size"), at = line.numbers("at");
    const double width = size.size() > 1 ? size[0] : frame.width(), height = size.size() > 1 ? size[1] : frame.height();
    // Without two numbers in `at`, the shape is centred: a width of 80 in a frame of 200 starts at
    // 60.
    const double left = at.size() > 1 ? at[0] : (frame.width() - width) / 2, top = at.size() > 1 ? at[1] : (frame.height() - height) / 2;

    Picture layer(frame.width(), frame.height());
    cairo_t* brush = layer.brush();
    // Cairo applies the latest transformation to the coordinates first. The shape's centre
    // therefore moves to (0, 0), is flipped and rotated there, and then goes to its place in the
    // frame.
    cairo_translate(brush, left + width / 2, top + height / 2);
    cairo_rotate(brush, line.number("turn", 0) * M_PI / 180);
    if (line.has("flip")) cairo_scale(brush, -1, 1);
    cairo_translate(brush, -width / 2, -height / 2);
    found->second({recipes, layer, brush, left, top, width, height, line});
    // The order of the effects matters, as each works on the result of those before it. Clipping
    // comes first, so that the outline follows the clipped edge, and grey precedes the outline, so
    // that the ink keeps its colour.
    if (line.has("within")) layer = clipped(layer, line.numbers("within"));
    if (line.has("grey")) layer.grey();
    if (line.has("outline")) layer.outline(line.number("outline", 2), line.colour("ink", "ink"));
    if (line.has("shadow")) layer.dropShadow(line.number("shadow", 2), line.number("shadow", 2) * 1.5, 0.5);
    if (line.has("glow")) {
        const Picture glow = layer.silhouette(line.colour("glow", "ffffff"), 2, line.number("spread", 8));
        // Drawn before the layer, so that it lies beneath. `opacity` doesn't affect it.
        frame.draw(glow, 0, 0);
    }
    frame.draw(layer, 0, 0, line.number("opacity", 1));
}

}

Picture paintFrame(const Section::Entry& entry, const Recipes& recipes) {
    const auto size = splitNumbers(entry.line.word(1));
    if (size.size() != 2) throw std::runtime_error(entry.line.word(0) + " has no size");
    Picture frame(static_cast<int>(size[0]), static_cast<int>(size[1]));
    if (entry.line.wordCount() > 2) paintLayer(frame, entry.line, entry.line.word(2), recipes);
    for (const auto& layer : entry.details) paintLayer(frame, layer, layer.word(0), recipes);
    return frame;
}

void setColour(cairo_t* brush, const Colour& colour) { cairo_set_source_rgba(brush, colour.red, colour.green, colour.blue, colour.alpha); }

void roundedBox(cairo_t* brush, double x, double y, double width, double height, double radius) {
    // A radius above half of the shorter side would make the arcs overlap. A box of 40 x 10 with
    // radius 8 gets 5, and thus round ends.
    radius = std::max(0.0, std::min({radius, width / 2, height / 2}));
    // Prevents a line from an earlier point of the path to the first arc. Cairo itself joins the
    // arcs with the straight sides.
    cairo_new_sub_path(brush);
    cairo_arc(brush, x + width - radius, y + radius, radius, -M_PI / 2, 0);
    cairo_arc(brush, x + width - radius, y + height - radius, radius, 0, M_PI / 2);
    cairo_arc(brush, x + radius, y + height - radius, radius, M_PI / 2, M_PI);
    cairo_arc(brush, x + radius, y + radius, radius, M_PI, M_PI * 1.5);
    cairo_close_path(brush);
}

void fillLit(cairo_t* brush, const Colour& colour, double top, double bottom, double strength) {
    cairo_pattern_t* light = cairo_pattern_create_linear(0, top, 0, bottom);
    const auto stop = [light](double at, const Colour& c) {
        cairo_pattern_add_color_stop_rgba(light, at, c.red, c.green, c.blue, c.alpha);
    };
    stop(0, colour.lit(strength));
    stop(0.5, colour);
    stop(1, colour.lit(-strength));
    cairo_set_source(brush, light);
    cairo_fill_preserve(brush);
    cairo_pattern_destroy(light);
}

void strokeAlong(cairo_t* brush, const Colour& colour, double width) {
    setColour(brush, colour);
    cairo_set_line_width(brush, width);
    // Also clears the path, so a fill that needs the same path has to come first.
    cairo_stroke(brush);
}

void svgPath(cairo_t* brush, const std::string& data) {
    const char* at = data.c_str();
    char command = 'M';
    // Reads the next number. `strtod` stops at the first character that can't continue it, so
    // "10-5" gives 10 and -5 without a separator.
    const auto next = [&at, &data] {
        while (*at == ',' || std::isspace(static_cast<unsigned char>(*at))) ++at;
        char* end = nullptr;
        const double value = std::strtod(at, &end);
        if (end == at) throw std::runtime_error("bad path: " + data);
        at = end;
        return value;
    };
    while (true) {
        while (*at == ',' || std::isspace(static_cast<unsigned char>(*at))) ++at;
        if (!*at) return;
        // Without a new letter, the previous command is repeated with the next numbers.
        if (std::isalpha(static_cast<unsigned char>(*at))) command = *at++;
        double x = 0, y = 0;
        // Lower-case commands are relative. The start is read once per command, so all points of a
        // curve refer to it, not to each other.
        if (std::islower(static_cast<unsigned char>(command)) && cairo_has_current_point(brush)) cairo_get_current_point(brush, &x, &y);
        double p[6];
        const auto points = [&](int count) {
            for (int i = 0; i < count; i += 2) {
                p[i] = x + next();
                p[i + 1] = y + next();
            }
        };
        switch (std::toupper(command)) {
            case 'M':
                points(2);
                cairo_move_to(brush, p[0], p[1]);
                // Further pairs after a move are lines, as SVG defines.
                command = command == 'm' ? 'l' : 'L';
                break;
            case 'L':
                points(2);
                cairo_line_to(brush, p[0], p[1]);
                break;
            case 'Q': {
                double fromX = 0, fromY = 0;
                cairo_get_current_point(brush, &fromX, &fromY);
                points(4);
                // Cairo has only cubic curves. The same curve results if both control points lie
                // two thirds of the way to the quadratic one: from 0 over 30 to 60, they are 20
                // and 40.
                cairo_curve_to(brush, fromX + (p[0] - fromX) * 2 / 3, fromY + (p[1] - fromY) * 2 / 3, p[2] + (p[0] - p[2]) * 2 / 3,
                               p[3] + (p[1] - p[3]) * 2 / 3, p[2], p[3]);
                break;
            }
            case 'C':
                points(6);
                cairo_curve_to(brush, p[0], p[1], p[2], p[3], p[4], p[5]);
                break;
            case 'Z': cairo_close_path(brush); break;
            default: throw std::runtime_error("bad path: " + data);
        }
    }
}

}
