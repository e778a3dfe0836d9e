#pragma once

#include <map>
#include <string>

#include "tools/art/Picture.h"

namespace art {

/// Everything that a shape needs to paint itself. In the coordinates of `brush`, the shape extends from (0, 0) to (`width`, `height`).
struct Canvas {
    const Recipes& recipes;
    Picture& picture;
    cairo_t* brush;
    double left, top;  // position of the shape in the picture
    double width, height;
    const Line& line;

    Colour colour(const std::string& key, const std::string& fallback) const { return line.colour(key, fallback); }
    double number(const std::string& key, double fallback) const { return line.number(key, fallback); }
};

/// Registers a shape by its name: `static const ShapeEntry entry{"panel", paintPanel};`
struct ShapeEntry {
    using Paint = void (*)(const Canvas&);
    ShapeEntry(const std::string& name, Paint paint) { table()[name] = paint; }
    static std::map<std::string, Paint>& table();
};

/// Paints a frame: the shape of its line, then those of its indented lines.
Picture paintFrame(const Section::Entry& entry, const Recipes& recipes);

// Drawing functions that shapes share
void setColour(cairo_t* brush, const Colour& colour);
void roundedBox(cairo_t* brush, double x, double y, double width, double height, double radius);
/// Fills the path, from lighter at the top to darker at the bottom, and keeps the path. A negative `strength` swaps light and dark.
void fillLit(cairo_t* brush, const Colour& colour, double top, double bottom, double strength = 0.25);
void strokeAlong(cairo_t* brush, const Colour& colour, double width);
/// Adds SVG path data to the current path. Supports only M, L, Q, C and Z.
void svgPath(cairo_t* brush, const std::string& data);

extern const Colour ink;

}
