// Shapes for the skies and hills of large pictures.
#include <algorithm>
#include <cmath>

#include "tools/art/Noise.h"
#include "tools/art/Shape.h"

namespace art {
namespace {

/// Paints soft clouds in the colour `fill`. `thick` is from 0 to 1; `grain` is the size of a cloud in pixels.
void paintClouds(const Canvas& c) {
    const Colour colour = c.colour("fill", "ffffff");
    const double size = c.number("grain", 160), thick = c.number("thick", 0.5);
    const int seed = static_cast<int>(c.number("seed", 1));
    const int left = std::max(0, static_cast<int>(c.left)), right = std::min(c.picture.width(), static_cast<int>(c.left + c.width));
    const int top = std::max(0, static_cast<int>(c.top)), bottom = std::min(c.picture.height(), static_cast<int>(c.top + c.height));
    for (int y = top; y < bottom; ++y) {
        std::uint32_t* row = c.picture.row(y);
        const double rim = std::min({1.0, (y - c.top) / (c.height * 0.3), (c.top + c.height - y) / (c.height * 0.3)});
        for (int x = left; x < right; ++x) {
            const double mass = cloud(x / size, y / size * 2.6, seed), above = cloud((x - 5) / size, (y - 7) / size * 2.6, seed);
            const double alpha = step(1 - thick, 1.25 - thick, mass) * rim * colour.alpha;
            // Lighten the side that faces the upper left.
            const double light = std::clamp(0.86 + (mass - above) * 3.5, 0.6, 1.1);
            const auto part = [alpha, light](double value) {
                return static_cast<std::uint32_t>(std::lround(std::min(1.0, value * light) * alpha * 255));
            };
            row[x] = static_cast<std::uint32_t>(std::lround(alpha * 255)) << 24 | part(colour.red) << 16 | part(colour.green) << 8 |
                     part(colour.blue);
        }
    }
    c.picture.touched();
}

/// Paints a range of hills, with the colour `from` at the top and `to` at the foot. `rough` is from rolling (0) to jagged (1); `high` is
/// the height of the hills relative to the shape.
void paintRange(const Canvas& c) {
    const double rough = c.number("rough", 0.5), high = c.number("high", 0.7), size = c.number("grain", 200);
    const int seed = static_cast<int>(c.number("seed", 1));
    cairo_move_to(c.brush, 0, c.height);
    for (double x = 0; x <= c.width; x += 2) {
        const double smoothHills = hills(x / size, 0.5, seed),
                     jagged = 1 - std::abs(hills(x / size * 1.6, 3.5, seed) - 0.5) * 2 + (cloud(x / size * 5, 1.5, seed) - 0.5) * 0.35;
        const double top = smoothHills * (1 - rough) + jagged * rough;
        cairo_line_to(c.brush, x, c.height * (1 - high * std::clamp(top, 0.0, 1.2)));
    }
    cairo_line_to(c.brush, c.width, c.height);
    cairo_close_path(c.brush);
    const Colour from = c.colour("from", "8090a0"), to = c.colour("to", "b0b8c0");
    cairo_pattern_t* fade = cairo_pattern_create_linear(0, c.height * (1 - high), 0, c.height);
    cairo_pattern_add_color_stop_rgba(fade, 0, from.red, from.green, from.blue, from.alpha);
    cairo_pattern_add_color_stop_rgba(fade, 1, to.red, to.green, to.blue, to.alpha);
    cairo_set_source(c.brush, fade);
    cairo_fill(c.brush);
    cairo_pattern_destroy(fade);
}

/// Paints rays of light from the middle, which fade outwards.
void paintRays(const Canvas& c) {
    const Colour colour = c.colour("fill", "fff0c0");
    const int count = static_cast<int>(c.number("count", 14));
    const double x = c.width / 2, y = c.height / 2, reach = std::hypot(x, y);
    cairo_pattern_t* fade = cairo_pattern_create_radial(x, y, 0, x, y, std::min(x, y));
    cairo_pattern_add_color_stop_rgba(fade, 0, colour.red, colour.green, colour.blue, colour.alpha);
    cairo_pattern_add_color_stop_rgba(fade, 1, colour.red, colour.green, colour.blue, 0);
    cairo_set_source(c.brush, fade);
    for (int i = 0; i < count; ++i) {
        const double angle = (i + 0.4 * chance(i, 1)) * 2 * M_PI / count, wide = (0.25 + 0.3 * chance(i, 2)) * 2 * M_PI / count;
        cairo_move_to(c.brush, x, y);
        cairo_line_to(c.brush, x + std::cos(angle) * reach, y + std::sin(angle) * reach);
        cairo_line_to(c.brush, x + std::cos(angle + wide) * reach, y + std::sin(angle + wide) * reach);
        cairo_close_path(c.brush);
        cairo_fill(c.brush);
    }
    cairo_pattern_destroy(fade);
}

const ShapeEntry entries[] = {{"clouds", paintClouds}, {"range", paintRange}, {"rays", paintRays}};

}
}
