// Patterns of surfaces: their colour and relief at each position.
#include <algorithm>
#include <stdexcept>

#include "tools/art/Noise.h"
#include "tools/art/Render.h"

namespace art {
namespace {

// Defaults behind a material name, used by Material::of where the recipe line gives no `fill`,
// `second` or `grain` of its own. Names can share a pattern: brick is the Stone pattern with other
// colours and rows 4 high instead of 7.
struct Kind {
    Material::Pattern pattern;
    const char* colour;
    const char* second;
    double size;
};

using P = Material::Pattern;

// The table is built on the first call and then shared, so iterators from separate calls can be
// compared with each other, as Material::of does.
const std::map<std::string, Kind>& kinds() {
    static const std::map<std::string, Kind> table = {
        {"plain", {P::Plain, "d8c8a8", "d8c8a8", 1}},    {"stone", {P::Stone, "c9b79a", "7c6a55", 7}},
        {"rock", {P::Rock, "a09488", "6a5e58", 12}},     {"darkstone", {P::Stone, "9a8f86", "5c524c", 7}},
        {"brick", {P::Stone, "c07a50", "8a5238", 4}},    {"tiles", {P::Tiles, "c4522e", "7c2a1a", 5}},
        {"slate", {P::Tiles, "5f7f9c", "36485e", 5}},    {"planks", {P::Planks, "a8743f", "5f3b20", 5}},
        {"thatch", {P::Thatch, "d8ab52", "8f6526", 3}},  {"plaster", {P::Plain, "f0dfb8", "d9c294", 6}},
        {"timber", {P::Timber, "f0dfb8", "7a4a28", 16}}, {"wood", {P::Planks, "8a5a32", "52321c", 30}},
        {"leaves", {P::Leaves, "6fa03a", "3c6b2c", 5}},  {"pine", {P::Leaves, "3f7f48", "22503a", 4}},
        {"metal", {P::Metal, "aeb8c2", "5f6a78", 1}},    {"gold", {P::Metal, "f0b63c", "a05f18", 1}},
        {"cloth", {P::Cloth, "b8342c", "f0d890", 1}},    {"glow", {P::Glow, "ffd070", "ffd070", 1}},
        {"dark", {P::Plain, "3a2a22", "2c1f1a", 4}},     {"grass", {P::Grass, "8fb04a", "5f8a38", 1}},
        {"earth", {P::Earth, "b98f5c", "8f6a40", 1}},    {"cobbles", {P::Cobbles, "cdb892", "8f7a5c", 7}},
        {"water", {P::Water, "4fa8b8", "2c6f92", 1}},    {"field", {P::Field, "c9a548", "8f6a34", 8}},
        {"skin", {P::Skin, "f0bd92", "d08a64", 1}}};
    return table;
}

// Returns the position within a repeating cell, from 0 up to `size`, which must be above 0. The
// floor keeps this true below zero, where a plain remainder would be negative: wrap(-2, 5) is -2 +
// 1 * 5 = 3.
double wrap(double value, double size) { return value - std::floor(value / size) * size; }

/// Returns the surface of a wall of stone blocks. The blocks are in rows, each with its own shade, with joints between them.
Surface stone(const Material& m, double u, double v) {
    const double height = m.size;
    const int row = static_cast<int>(std::floor(v / height));
    // The shift depends on the row alone, so joints stay evenly spaced within a row but need not
    // line up with those of the next. Blocks are 1.9 times as wide as high: 13.3 by 7 for the
    // stone default.
    const double width = height * 1.9, shifted = u + chance(row, 3) * width;
    const int column = static_cast<int>(std::floor(shifted / width));
    const double x = wrap(shifted, width), y = wrap(v, height);
    // Distance to the nearest edge as a share of the block's height, which makes joints grow with
    // the blocks. For rows 7 high, the limits 0.03 and 0.13 below lie 0.21 and 0.91 from the edge.
    const double joint = std::min({x, width - x, y, height - y}) / height;
    Surface s{m.colour.lit((chance(column, row) - 0.5) * 0.22), 0, 0, 0};
    s.colour = s.colour.mixed(m.second, (1 - step(0.03, 0.13, joint)) * 0.75);
    s.tiltV = (0.5 - y / height) * -0.25;
    return s;
}

/// Returns the surface of natural rock: flat facets with cracks, and moss on top.
Surface rock(const Material& m, const Vec& at, const Vec& normal) {
    const double layer = cloud((at.x + at.y * 0.6) / m.size, at.z / m.size * 1.7 + at.y * 0.05, 15);
    // The noise passes 0.5 along winding lines, and its distance from 0.5 is near 0 only close to
    // them. That turns soft noise into thin cracks.
    const double crack = std::abs(hills((at.x - at.y) / m.size * 0.8, at.z / m.size * 0.6, 16) - 0.5);
    Surface s{m.second.mixed(m.colour, step(0.25, 0.65, layer)), 0, 0, 0};
    s.colour = s.colour.mixed(m.second.lit(-0.3), (1 - step(0.0, 0.035, crack)) * 0.6);
    // The two steps are multiplied, so moss needs both a surface that faces up and a high layer
    // value. The limits 0.75 and 0.95 for normal.z are slopes of about 41 and 18 degrees.
    s.colour = s.colour.mixed({0.45, 0.55, 0.25, 1}, step(0.75, 0.95, normal.z) * 0.45 * step(0.4, 0.6, layer));
    s.tiltU = (layer - 0.5) * 1.2;
    s.tiltV = (crack - 0.25) * 0.8;
    return s;
}

/// Returns the surface of a roof with rows of overlapping round tiles.
Surface tiles(const Material& m, double u, double v) {
    const double size = m.size;
    const int row = static_cast<int>(std::floor(v / size));
    // For odd rows below zero, row % 2 is -1, which still counts as true, so the half-tile offset
    // alternates on both sides of v = 0.
    const double shifted = u + (row % 2 ? size / 2 : 0);
    const int column = static_cast<int>(std::floor(shifted / size));
    const double x = wrap(shifted, size) / size, y = wrap(v, size) / size;
    Surface s{m.colour.lit((chance(column, row, 5) - 0.5) * 0.26), 0, 0, 0};
    // The dark edge follows an arc: nothing is subtracted from y in the middle of a tile, but 0.22
    // at its sides. The limit 0.2 is thus reached at y = 0.2 in the middle and y = 0.42 at the
    // sides. The max keeps rounding from putting a negative number under the root.
    const double rim = y - 0.22 * (1 - std::sqrt(std::max(0.0, 1 - (2 * x - 1) * (2 * x - 1))));
    s.colour = s.colour.mixed(m.second, (1 - step(0.0, 0.2, rim)) * 0.8);
    s.tiltU = (x - 0.5) * 0.7;
    return s;
}

Surface planks(const Material& m, double u, double v) {
    const int board = static_cast<int>(std::floor(u / m.size));
    const double x = wrap(u, m.size) / m.size;
    // The noise changes about twelve times more slowly along v than across it, which draws it out
    // into grain along the board. The offset by board number keeps the grain from running on into
    // the next board.
    const double grain = hills(u * 1.4, v * 0.12 + board * 7.3, 8);
    Surface s{m.colour.lit((chance(board, 1) - 0.5) * 0.2 + (grain - 0.5) * 0.2), 0, 0, 0};
    // Boards 20 or more wide get no dark joints: `wood` with its default of 30 has none, `planks`
    // with 5 does.
    if (m.size < 20) s.colour = s.colour.mixed(m.second, (1 - step(0.02, 0.12, std::min(x, 1 - x))) * 0.8);
    return s;
}

/// Returns the surface of a timber-framed wall: plaster between dark beams.
Surface timber(const Material& m, double u, double v) {
    const double size = m.size, x = wrap(u, size), y = wrap(v, size);
    const int column = static_cast<int>(std::floor(u / size)), row = static_cast<int>(std::floor(v / size));
    double beam = std::min({x, size - x, y, size - y});
    // Some cells get a diagonal brace, whose direction alternates by column. The difference of x
    // and y is 1.41 times the distance from the diagonal, so 0.7 brings it back to the scale of
    // the other beams.
    if (chance(column, row, 2) > 0.45) beam = std::min(beam, std::abs((column % 2 ? x : size - x) - y) * 0.7);
    Surface s{m.colour.lit((cloud(u * 0.2, v * 0.2) - 0.5) * 0.15), 0, 0, 0};
    s.colour = s.colour.mixed(m.second, 1 - step(1.1, 1.6, beam));
    return s;
}

Surface leaves(const Material& m, double u, double v, const Vec& at) {
    const double patch = cloud((at.x + at.z * 0.7) / m.size, (at.y - at.z * 0.8) / m.size, 4);
    Surface s{m.second.mixed(m.colour, step(0.25, 0.6, patch)).lit(step(0.6, 0.8, patch) * 0.16), 0, 0, 0};
    s.tiltU = (hills(u * 0.6, v * 0.6, 6) - 0.5) * 0.9;
    s.tiltV = (hills(u * 0.6, v * 0.6, 7) - 0.5) * 0.9;
    return s;
}

// Layers noise of three sizes: about 125 units for meadows, 8 for tufts and 1 for blades. The
// first two choose the colour, the last two vary its light.
Surface grass(const Material& m, const Vec& at) {
    const double meadow = cloud(at.x * 0.008, at.y * 0.008, 11), tuft = cloud(at.x * 0.12, at.y * 0.12, 12),
                 blade = hills(at.x * 0.9, at.y * 0.9, 13);
    Surface s{m.second.mixed(m.colour, step(0.3, 0.7, meadow * 0.6 + tuft * 0.4)), 0, 0, 0};
    s.colour = s.colour.lit((blade - 0.5) * 0.12 + (tuft - 0.5) * 0.1);
    return s;
}

Surface cobbles(const Material& m, const Vec& at) {
    // Each stone is the area around one of several scattered points: a position belongs to the nearest point.
    const double size = m.size;
    const int column = static_cast<int>(std::floor(at.x / size)), row = static_cast<int>(std::floor(at.y / size));
    double nearest = 9, second = 9;
    double shade = 0;
    // The nearest point can lie in a neighbouring cell, so the position's own cell and the eight
    // around it are searched.
    for (int i = -1; i <= 1; ++i)
        for (int j = -1; j <= 1; ++j) {
            const double x = column + i + 0.2 + 0.6 * chance(column + i, row + j, 21),
                         y = row + j + 0.2 + 0.6 * chance(column + i, row + j, 22);
            const double distance = std::hypot(at.x / size - x, at.y / size - y);
            // A new nearest point pushes the old one into second place. Distances 0.5, 0.3 and
            // 0.4, met in this order, end as nearest 0.3 and second 0.4.
            if (distance < nearest) {
                second = nearest;
                nearest = distance;
                shade = chance(column + i, row + j, 23);
            } else {
                second = std::min(second, distance);
            }
        }
    Surface s{m.colour.lit((shade - 0.5) * 0.2), 0, 0, 0};
    // Both distances are equal on the border between two stones, so a small difference marks a
    // joint.
    s.colour = s.colour.mixed(m.second, (1 - step(0.04, 0.2, second - nearest)) * 0.7);
    return s;
}

Surface water(const Material& m, const Vec& at) {
    const double wave = cloud(at.x * 0.03 + at.y * 0.012, at.y * 0.05 - at.x * 0.01, 31);
    Surface s{m.second.mixed(m.colour, step(0.3, 0.7, wave)), 0.25, 0, 0};
    s.colour = s.colour.lit(step(0.66, 0.72, wave) * 0.25);
    return s;
}

Surface field(const Material& m, double u, double v, const Vec& at) {
    // Falls from 1 at the edge of a strip to 0 in its middle and rises again: with size 8, u = 0,
    // 2 and 4 give 1, 0.5 and 0.
    const double furrow = std::abs(wrap(u, m.size) / m.size - 0.5) * 2;
    Surface s{m.second.mixed(m.colour, step(0.25, 0.75, furrow)), 0, 0, 0};
    s.colour = s.colour.lit((cloud(at.x * 0.2, v * 0.3, 41) - 0.5) * 0.35);
    s.tiltU = (wrap(u, m.size) / m.size - 0.5) * 0.8;
    return s;
}

}

Material Material::of(const std::string& name, const Line& line) {
    const auto kind = kinds().find(name.empty() ? "plain" : name);
    if (kind == kinds().end()) throw std::runtime_error("no material: " + name);
    Material material;
    material.pattern = kind->second.pattern;
    material.colour = line.colour("fill", kind->second.colour);
    // Black is only a placeholder: with `fill` but no `second`, the next line derives the second
    // colour from the fill, so that a recoloured material doesn't keep the contrast colour of its
    // kind.
    material.second = line.colour("second", line.has("fill") ? "000000" : kind->second.second);
    if (line.has("fill") && !line.has("second")) material.second = material.colour.lit(-0.4);
    material.size = line.number("grain", kind->second.size);
    return material;
}

Surface surfaceAt(const Material& m, double u, double v, const Vec& at, const Vec& normal) {
    switch (m.pattern) {
        case P::Plain:
        // A size of 1 or less means one even colour. Larger sizes blend in cloudy patches,
        // weighted by half the noise value.
        case P::Skin: return {m.colour.mixed(m.second, m.size > 1 ? cloud(u / m.size, v / m.size) * 0.5 : 0), 0, 0, 0};
        case P::Stone: return stone(m, u, v);
        case P::Rock: return rock(m, at, normal);
        case P::Tiles: return tiles(m, u, v);
        case P::Planks: return planks(m, u, v);
        case P::Thatch: {
            const double straw = hills(u * 1.1, v * 0.14, 51), row = wrap(v, 12) / 12;
            Surface s{m.second.mixed(m.colour, 0.35 + 0.65 * straw), 0, 0, 0};
            s.colour = s.colour.lit((row - 0.6) * 0.22);
            return s;
        }
        case P::Timber: return timber(m, u, v);
        case P::Leaves: return leaves(m, u, v, at);
        case P::Metal: return {m.colour, 0.8, 0, 0};
        case P::Cloth: return {m.colour, 0, 0, 0};
        case P::Glow: return {m.colour, -1, 0, 0};
        case P::Grass: return grass(m, at);
        case P::Earth:
            return {m.second.mixed(m.colour, cloud(at.x * 0.06, at.y * 0.06, 61)).lit((hills(at.x * 0.7, at.y * 0.7, 62) - 0.5) * 0.14), 0,
                    0, 0};
        case P::Cobbles: return cobbles(m, at);
        case P::Water: return water(m, at);
        case P::Field: return field(m, u, v, at);
    }
    // Each pattern returns inside the switch. A pattern added to the enum without a case would end
    // here with a default surface.
    return {};
}

}
