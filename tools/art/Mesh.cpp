/*
 * Turns the lines of `model` sections into triangle meshes. Models::build fills in each line, has
 * buildLine make its mesh once, and adds that mesh for each repetition with its own placement. A
 * line names either a solid from the table or, with `use`, another model, which leads back into
 * build. Solids are put together from flat faces and curved sheets whose indices count from the
 * start of their own mesh, so Mesh::add must renumber them when meshes are joined. Solids come
 * without materials; buildLine supplies these afterwards.
 */
#include "tools/art/Mesh.h"

#include <algorithm>
#include <functional>
#include <stdexcept>

#include "tools/art/Noise.h"

namespace art {

// Finds where the three scaled axes end up and stores them as columns, so that transforming a
// point later takes no trigonometry. Scaling comes before rotation and therefore acts along the
// part's own axes.
Placement Placement::of(const Vec& origin, const Angles& angles, const Vec& scale) {
    const auto turned = [&angles](Vec v) {
        // Turns the first axis towards the second: 90 degrees of `roll` takes z to x, `lean` takes
        // y to z and `turn` takes x to y. `before` is needed because the second formula uses the
        // old value of `a`.
        const auto rotate = [](double& a, double& b, double degrees) {
            const double sine = std::sin(degrees * M_PI / 180), cosine = std::cos(degrees * M_PI / 180), before = a;
            a = before * cosine - b * sine;
            b = before * sine + b * cosine;
        };
        rotate(v.z, v.x, angles.roll);
        rotate(v.y, v.z, angles.lean);
        rotate(v.x, v.y, angles.turn);
        return v;
    };
    Placement placement;
    placement.column[0] = turned({scale.x, 0, 0});
    placement.column[1] = turned({0, scale.y, 0});
    placement.column[2] = turned({0, 0, scale.z});
    placement.origin = origin;
    return placement;
}

void Mesh::add(const Mesh& other, const Placement& placement) {
    const auto firstVertex = static_cast<std::uint32_t>(vertices.size());
    const auto firstMaterial = static_cast<std::uint16_t>(materials.size());
    // Transform normals with the inverse scale, so that flattened shapes are lit correctly.
    Vec inverse[3];
    // Dividing a column by its squared length keeps its direction and inverts its length: a scale
    // of 0.5 gives 0.5 / 0.25 = 2. The lower limit avoids a division by zero when a scale is 0.
    for (int i = 0; i < 3; ++i) inverse[i] = placement.column[i] * (1 / std::max(placement.column[i].dot(placement.column[i]), 1e-9));
    for (const auto& vertex : other.vertices) {
        const Vec normal = inverse[0] * vertex.normal.x + inverse[1] * vertex.normal.y + inverse[2] * vertex.normal.z;
        vertices.push_back({placement.point(vertex.position), normal.unit(), vertex.u, vertex.v});
    }
    for (auto triangle : other.triangles) {
        // Indices move past what the mesh already holds: with 8 vertices present, corner 2 becomes
        // 10. Materials and parts shift likewise, but are 16-bit numbers, so their totals must
        // stay below 65536.
        for (auto& corner : triangle.corner) corner += firstVertex;
        triangle.material = static_cast<std::uint16_t>(triangle.material + firstMaterial);
        triangle.part = static_cast<std::uint16_t>(triangle.part + parts);
        triangles.push_back(triangle);
    }
    materials.insert(materials.end(), other.materials.begin(), other.materials.end());
    // A mesh that never counted its parts still takes up one number, so that whatever is added
    // next differs from it and gets an outline between them.
    parts = static_cast<std::uint16_t>(parts + std::max<int>(other.parts, 1));
}

// The first three corners set the normal, so there must be at least three and they must not lie on
// one line.
void Mesh::face(const std::vector<Vec>& corners, std::uint16_t material) {
    const Vec normal = (corners[1] - corners[0]).cross(corners[2] - corners[0]).unit();
    // Texture axes: on a wall u runs level and v runs up, which keeps rows of bricks horizontal.
    // For a nearly level face the cross product with z would come close to zero, so x is used
    // instead.
    const Vec across = std::abs(normal.z) > 0.99 ? Vec{1, 0, 0} : Vec{0, 0, 1}.cross(normal).unit();
    const Vec along = normal.cross(across);
    const auto first = static_cast<std::uint32_t>(vertices.size());
    for (const auto& corner : corners) vertices.push_back({corner, normal, corner.dot(across), corner.dot(along)});
    // Splits the polygon into a fan around its first corner, which requires a convex shape. Four
    // corners give the triangles 0, 1, 2 and 0, 2, 3.
    for (std::uint32_t i = 2; i < corners.size(); ++i) triangles.push_back({{first, first + i - 1, first + i}, material, 0});
}

namespace {

/// Returns a block that stands on z = 0. `top` is the size of its upper side relative to the lower one: 1 gives a box, 0 a pyramid.
Mesh block(const Vec& size, double top) {
    Mesh mesh;
    const double x = size.x / 2, y = size.y / 2, z = size.z, a = x * top, b = y * top;
    const Vec low[] = {{-x, -y, 0}, {x, -y, 0}, {x, y, 0}, {-x, y, 0}}, high[] = {{-a, -b, z}, {a, -b, z}, {a, b, z}, {-a, b, z}};
    // Each side starts with its two lower corners. Since `face` takes the normal from the first
    // three, this still works for a pyramid, where the upper corners coincide.
    for (int i = 0; i < 4; ++i) mesh.face({low[i], low[(i + 1) % 4], high[(i + 1) % 4], high[i]});
    mesh.face({high[0], high[1], high[2], high[3]});
    mesh.face({low[3], low[2], low[1], low[0]});
    return mesh;
}

/// Returns a gable roof with its ridge along x. Material 0 covers the slopes, 1 the gables.
Mesh gable(const Vec& size) {
    Mesh mesh;
    const double x = size.x / 2, y = size.y / 2, z = size.z, over = std::min(size.x, size.y) * 0.08, thick = std::min(3.0, size.z * 0.12);
    // The overhang continues the slope below the walls by this much. For a size of 40, 20, 10 the
    // overhang is 1.6 and the slope 10 / 10, so the eaves hang 1.6 lower.
    const double drop = over * z / y;
    for (const double side : {-1.0, 1.0}) {
        const auto slope = [&](double lift) {
            std::vector<Vec> corners = {{-x - over, side * (y + over), lift - drop},
                                        {x + over, side * (y + over), lift - drop},
                                        {x + over, 0, z + lift},
                                        {-x - over, 0, z + lift}};
            // The second slope mirrors the first, which would make its corners clockwise from
            // outside. Reversing them restores the order that `face` expects.
            if (side > 0) std::reverse(corners.begin(), corners.end());
            return corners;
        };
        const auto upper = slope(thick), lower = slope(0);
        mesh.face(upper);
        mesh.face({lower[3], lower[2], lower[1], lower[0]});
        for (std::size_t i = 0; i < 4; ++i) mesh.face({lower[i], lower[(i + 1) % 4], upper[(i + 1) % 4], upper[i]});
    }
    mesh.face({{x, -y, 0}, {x, y, 0}, {x, 0, z}}, 1);
    mesh.face({{-x, y, 0}, {-x, -y, 0}, {-x, 0, z}}, 1);
    return mesh;
}

/// Returns a roof with four slopes. `ridge` is the length of the ridge relative to the longer side.
Mesh hip(const Vec& size, double ridge) {
    Mesh mesh;
    const double x = size.x / 2, y = size.y / 2, z = size.z;
    // The ridge follows the longer side, so at least one of the two half lengths is 0. With
    // `ridge` 0 both are, the ends meet in one point, and the first branch below builds a pyramid.
    const double rx = size.x >= size.y ? x * ridge : 0, ry = size.x >= size.y ? 0 : y * ridge;
    const Vec a{-x, -y, 0}, b{x, -y, 0}, c{x, y, 0}, d{-x, y, 0};
    const Vec front{rx, -ry, z}, back{-rx, ry, z};
    if (rx > 0 || ry == 0) {
        mesh.face({a, b, front, back});
        mesh.face({b, c, front});
        mesh.face({c, d, back, front});
        mesh.face({d, a, back});
    } else {
        mesh.face({a, b, front});
        mesh.face({b, c, back, front});
        mesh.face({c, d, back});
        mesh.face({d, a, front, back});
    }
    mesh.face({d, c, b, a});
    return mesh;
}

/// Returns a round wall or roof. `top` is the upper radius relative to the lower one.
Mesh drum(const Vec& size, double top, int sides) {
    Mesh mesh;
    const double radius = size.x / 2, height = size.z;
    // How far the wall leans inwards per unit of height, used as the z part of the normal. A
    // radius of 10 that shrinks to 0 over a height of 10 gives 1, a normal at 45 degrees.
    const double slope = radius * (1 - top) / std::max(height, 0.01);
    mesh.sheet(sides, 1, [&](double i, double j) {
        const double angle = i * 2 * M_PI, r = radius * (1 + (top - 1) * j);
        const Vec out{std::cos(angle), std::sin(angle), 0};
        return Vertex{out * r + Vec{0, 0, height * j}, (out + Vec{0, 0, slope}).unit(), i * 2 * M_PI * radius,
                      j * std::hypot(height, radius * (1 - top))};
    });
    std::vector<Vec> lid, base;
    for (int i = 0; i < sides; ++i) {
        const double angle = i * 2 * M_PI / sides;
        lid.push_back({std::cos(angle) * radius * top, std::sin(angle) * radius * top, height});
        // Inserting at the front reverses the order, so that the base faces down while the lid
        // faces up.
        base.insert(base.begin(), {std::cos(angle) * radius, std::sin(angle) * radius, 0});
    }
    // A cone's default `top` of 0.001 falls below this limit, so its tip gets no lid.
    if (top > 0.01) mesh.face(lid);
    mesh.face(base);
    // The shape is built as a circle of width size.x and then stretched to size.y: 20 by 10
    // multiplies y by 0.5.
    for (auto& vertex : mesh.vertices) vertex.position.y *= size.y / size.x;
    return mesh;
}

/// Returns a ball that stands on its lowest point. `from` is 0 for the whole ball and 0.5 for its upper half. `bumps` above 0 makes the
/// surface rough like foliage.
Mesh ball(const Vec& size, double from, double bumps, int seed) {
    Mesh mesh;
    // A whole ball has its centre at half the height and reaches half the height up and down. A
    // dome has its centre on the ground and reaches the full height.
    const double base = from > 0 ? 0 : size.z / 2, rise = from > 0 ? size.z : size.z / 2;
    mesh.sheet(bumps > 0 ? 36 : 28, bumps > 0 ? 24 : 16, [&](double i, double j) {
        const double angle = i * 2 * M_PI, height = (from + (1 - from) * j) * M_PI - M_PI / 2;
        Vec out{std::cos(angle) * std::cos(height), std::sin(angle) * std::cos(height), std::sin(height)};
        double reach = 1;
        Vec normal = out;
        if (bumps > 0) {
            // The wave depends on the direction, not on `i`, so both ends of the sheet meet
            // without a gap. It stays between -1 and 1: bumps of 0.14 keep the reach from 0.86 to
            // 1.14.
            const double wave = std::sin(out.x * 7 + seed) * std::sin(out.y * 7 + seed * 2) * std::sin(out.z * 6 + seed * 3);
            reach += bumps * wave;
            normal =
                (out + Vec{std::cos(out.x * 7 + seed), std::cos(out.y * 7 + seed * 2), std::cos(out.z * 6 + seed * 3)} * (-bumps * 1.5))
                    .unit();
        }
        return Vertex{{out.x * reach * size.x / 2, out.y * reach * size.y / 2, out.z * reach * rise + base},
                      Vec{normal.x / size.x, normal.y / size.y, normal.z / size.z}.unit(),
                      i * M_PI * size.x,
                      j * M_PI * size.z / 2};
    });
    return mesh;
}

// Returns a ring that lies on z = 0 and is size.x wide on the outside. Size 20 with thickness 4
// has a centre line of radius 8, an outer radius of 10 and an inner one of 6.
Mesh ring(const Vec& size, double thickness) {
    Mesh mesh;
    const double radius = size.x / 2 - thickness / 2;
    mesh.sheet(32, 10, [&](double i, double j) {
        const double angle = i * 2 * M_PI, turn = -j * 2 * M_PI;
        const Vec out{std::cos(angle), std::sin(angle), 0}, normal = out * std::cos(turn) + Vec{0, 0, -std::sin(turn)};
        return Vertex{out * radius + normal * (thickness / 2) + Vec{0, 0, thickness / 2}, normal, i * M_PI * size.x, j * M_PI * thickness};
    });
    return mesh;
}

/// Returns battlements around the edge of a platform of this size. The platform is a circle if `round`, otherwise a rectangle.
Mesh battlement(const Vec& size, double merlon, bool round) {
    Mesh mesh;
    const Mesh one = block({merlon, merlon * 0.55, size.z}, 1);
    if (round) {
        // One merlon for about each 1.9 widths of the rim, and at least 6: a width of 40 with
        // merlons of 5 gives 125.7 / 5 / 1.9, rounded down to 13.
        const int count = std::max(6, static_cast<int>(size.x * M_PI / merlon / 1.9));
        for (int i = 0; i < count; ++i) {
            // A merlon is 0.55 of its width deep. Moving its centre in by 0.28, just over half of
            // that, leaves its outer side almost flush with the rim.
            const double angle = 2 * M_PI * i / count, r = size.x / 2 - merlon * 0.28;
            mesh.add(one, Placement::of({std::cos(angle) * r, std::sin(angle) * r, 0}, {0, 0, angle * 180 / M_PI + 90}));
        }
        return mesh;
    }
    for (const bool along : {true, false}) {
        const double length = along ? size.x : size.y, depth = (along ? size.y : size.x) / 2 - merlon * 0.28;
        const int count = std::max(2, static_cast<int>(std::lround(length / merlon / 1.8)));
        for (int i = 0; i < count; ++i)
            for (const double side : {-1.0, 1.0}) {
                const double at = (i + 0.5) * (length - merlon * 0.1) / count - length / 2;
                const Vec place = along ? Vec{at, side * depth, 0} : Vec{side * depth, at, 0};
                mesh.add(one, Placement::of(place, {0, 0, along ? 0.0 : 90.0}));
            }
    }
    return mesh;
}

/// Returns a banner: a cloth that blows along x.
Mesh banner(const Vec& size) {
    Mesh mesh;
    mesh.sheet(12, 4, [&](double i, double j) {
        // Both values are multiplied by `i`, so the cloth is still at its fixed edge and swings
        // most at the free end.
        const double wave = std::sin(i * 6) * size.x * 0.07 * i, slope = std::cos(i * 6) * 0.5 * i;
        const double narrow = 1 - 0.25 * i;
        return Vertex{{i * size.x, wave, (j - 0.5) * size.z * narrow + size.z / 2}, Vec{slope, -1, 0}.unit(), i * size.x, j * size.z};
    });
    return mesh;
}

/// Returns the crown of a tree, made of several balls.
Mesh crown(const Vec& size, int seed) {
    Mesh mesh;
    mesh.add(ball(size, 0, 0.14, seed), {});
    for (int i = 0; i < 5; ++i) {
        // 1.257 radians are a fifth of a circle, which spreads the five balls around the crown
        // before chance shifts them.
        const double angle = i * 1.257 + chance(seed, i), share = 0.42 + 0.2 * chance(seed, i + 9);
        const Vec part = size * share;
        mesh.add(ball(part, 0, 0.16, seed + i), Placement::of({std::cos(angle) * size.x * 0.34, std::sin(angle) * size.y * 0.34,
                                                               size.z * (0.15 + 0.45 * chance(i, seed))}));
    }
    // `add` gave each ball a part of its own. Making them one part keeps outlines from being drawn
    // between the balls inside the crown.
    for (auto& triangle : mesh.triangles) triangle.part = 0;
    mesh.parts = 1;
    return mesh;
}

/// Returns a piece of ground. `waves` is the height of its gentle hills, 0 for flat ground.
Mesh ground(const Vec& size, double waves, int seed) {
    Mesh mesh;
    // Flat ground needs only one cell of two triangles; hills need a finer grid to follow the
    // waves.
    const int steps = waves > 0 ? 24 : 1;
    const auto height = [&](double x, double y) { return waves * std::sin(x * 0.05 + seed) * std::sin(y * 0.045 + seed * 2); };
    mesh.sheet(steps, steps, [&](double i, double j) {
        const double x = (i - 0.5) * size.x, y = (j - 0.5) * size.y;
        // The height differences over one unit in x and y give the normal: it leans away from the
        // rising side.
        const Vec slope{height(x, y) - height(x + 1, y), height(x, y) - height(x, y + 1), 1};
        return Vertex{{x, y, height(x, y)}, slope.unit(), x, y};
    });
    return mesh;
}

// Reads one number as a cube, two as width and height, three as x, y and z: `20,30` becomes 20,
// 20, 30. Without a size it is 10 each way.
Vec sizeOf(const Line& line) {
    const auto numbers = line.numbers("size");
    if (numbers.empty()) return {10, 10, 10};
    return {numbers[0], numbers.size() > 2 ? numbers[1] : numbers[0], numbers.back()};
}

using Build = std::function<Mesh(const Vec& size, const Line& line)>;

// Solids by name, each reading its own options with defaults. Their triangles may use only
// materials 0 and 1, the two that buildLine provides.
const std::map<std::string, Build>& solids() {
    static const std::map<std::string, Build> table = {
        {"box", [](const Vec& s, const Line& l) { return block(s, l.number("top", 1)); }},
        {"gable", [](const Vec& s, const Line&) { return gable(s); }},
        {"hip", [](const Vec& s, const Line& l) { return hip(s, l.number("ridge", 0.5)); }},
        {"drum", [](const Vec& s, const Line& l) { return drum(s, l.number("top", 1), static_cast<int>(l.number("sides", 28))); }},
        {"cone", [](const Vec& s, const Line& l) { return drum(s, l.number("top", 0.001), static_cast<int>(l.number("sides", 28))); }},
        {"ball", [](const Vec& s, const Line& l) { return ball(s, 0, l.number("bumps", 0), static_cast<int>(l.number("seed", 1))); }},
        {"dome", [](const Vec& s, const Line& l) { return ball(s, 0.5, l.number("bumps", 0), static_cast<int>(l.number("seed", 1))); }},
        {"ring", [](const Vec& s, const Line& l) { return ring(s, l.number("thick", s.z)); }},
        {"merlons", [](const Vec& s, const Line& l) { return battlement(s, l.number("merlon", s.z * 0.9), l.has("round")); }},
        {"banner", [](const Vec& s, const Line&) { return banner(s); }},
        {"crown", [](const Vec& s, const Line& l) { return crown(s, static_cast<int>(l.number("seed", 1))); }},
        {"ground", [](const Vec& s, const Line& l) { return ground(s, l.number("waves", 0), static_cast<int>(l.number("seed", 1))); }}};
    return table;
}

}

// Keeps pointers to the sections, so the recipes must outlive this object and their list must not
// change. If two models share a name, the later one counts.
Models::Models(const Recipes& recipes, double phase) : m_phase(phase) {
    for (const auto& section : recipes.sections)
        if (section.heading.word(0) == "model") m_sections[section.heading.word(1)] = &section;
}

Mesh Models::build(const std::string& name, const Line& user, int depth) const {
    const auto found = m_sections.find(name);
    if (found == m_sections.end()) throw std::runtime_error("no model: " + name);
    // Models that use each other in a circle would recurse without end; this stops them at the
    // ninth nested `use`.
    if (depth > 8) throw std::runtime_error("model within itself: " + name);
    Mesh mesh;
    for (const auto& entry : found->second->entries) {
        const Line line = entry.line.filledIn(user);
        const Mesh part = buildLine(line, depth);
        const auto number = [&line](std::size_t i) { return line.word(i).empty() ? 0 : std::stod(line.word(i)); };
        // The position follows the name of a solid directly, but in a `use` line the model's name
        // comes in between, which moves it on by one word. Missing numbers count as 0.
        const std::size_t first = line.word(0) == "use" ? 2 : 1;
        const Vec at{number(first), number(first + 1), number(first + 2)};
        const auto scale = line.numbers("scale"), step = line.numbers("step");
        const Vec grown = scale.empty()      ? Vec{1, 1, 1}
                          : scale.size() < 3 ? Vec{scale[0], scale[0], scale[0]}
                                             : Vec{scale[0], scale[1], scale[2]};
        // swing=DEGREES,START swings the part about x. START is a phase from 0 to 1.
        const auto swing = line.numbers("swing");
        // A sine returns to its start when the phase reaches 1, so the animation can loop.
        // `swing=30,0.25` gives 30 degrees at phase 0 and -30 at phase 0.5.
        const double swung = swing.empty() ? 0 : swing[0] * std::sin(2 * M_PI * (m_phase + (swing.size() > 1 ? swing[1] : 0)));
        // whirl=DEGREES rotates the part about y, by this angle while the phase goes from 0 to 1.
        const double whirled = line.number("whirl", 0) * m_phase;
        const int count = static_cast<int>(line.number("repeat", 1));
        for (int i = 0; i < count; ++i) {
            // Without three numbers in `step` the copies share one place and differ only by
            // `turnStep` and `rollStep`. Four copies with `turnStep=90` face 0, 90, 180 and 270
            // degrees.
            const Vec shift = step.size() > 2 ? Vec{step[0], step[1], step[2]} * i : Vec{};
            mesh.add(part, Placement::of(at + shift,
                                         {line.number("roll", 0) + whirled + line.number("rollStep", 0) * i, line.number("lean", 0) + swung,
                                          line.number("turn", 0) + line.number("turnStep", 0) * i},
                                         grown));
        }
    }
    return mesh;
}

Mesh Models::buildLine(const Line& line, int depth) const {
    if (line.word(0) == "use") return build(line.word(1), line, depth + 1);
    const auto solid = solids().find(line.word(0));
    if (solid == solids().end()) throw std::runtime_error("no solid: " + line.word(0));
    Mesh mesh = solid->second(sizeOf(line), line);
    // Both materials are made from the same line, so `fill` colours the gable too unless
    // `gableFill` replaces it. Word 4 is the material because the solid's name and three
    // coordinates precede it.
    mesh.materials = {Material::of(line.word(4), line), Material::of(line.text("gable", "plaster"), line)};
    if (line.has("gableFill")) mesh.materials[1].colour = line.colour("gableFill", "ivory");
    mesh.parts = std::max<std::uint16_t>(mesh.parts, 1);
    return mesh;
}

}
