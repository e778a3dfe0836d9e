/*
 * Renders a triangle mesh in software, with shadows and outlines. `render` turns the model, uses
 * `Reach` to find the pixels that it can cover, and gives only that part to a `Renderer`. Its
 * constructor projects the mesh twice: along the sunlight into a `SunMap`, and along the view into
 * a grid of samples finer than the pixels. `paint` then shades the samples, adds lines and
 * averages them into pixels. Shading reads both grids, so they have to be complete before it
 * starts.
 */
#include "tools/art/Render.h"

#include <algorithm>
#include <cstring>
#include <limits>

#include "tools/art/Noise.h"

namespace art {
namespace {

constexpr int fine = 3;  // number of samples along each side of a pixel
// Depth of a cell that no triangle covers. Depth grows towards the camera or the sun, so a real
// surface exceeds this value. It is stored unchanged, which makes comparisons with `==` exact.
constexpr float nothing = -1e9f;

struct Sample {
    float depth = nothing;
    float normal[3] = {};
    float u = 0, v = 0;
    std::uint16_t material = 0, part = 0;
};

/// Directions for looking around a surface point. There are 64 rotated sets of them, so that neighbouring samples use different ones.
struct Ways {
    static constexpr int turns = 64, count = 12;
    Vec way[turns][count];
    double cosine[turns], sine[turns];
    Ways() {
        for (int t = 0; t < turns; ++t) {
            cosine[t] = std::cos(t * 2 * M_PI / turns);
            sine[t] = std::sin(t * 2 * M_PI / turns);
            for (int i = 0; i < count; ++i) {
                // Spreads unit vectors evenly over a sphere: their heights fall in equal steps
                // from 0.96 to -0.96, and each is turned by 2.4 radians, about the golden angle,
                // from the one before. Successive sets are shifted by 1/64 of that angle.
                const double angle = i * 2.4 + t * 2.4 / turns, height = 1 - 2 * (i + 0.5) / count, flat = std::sqrt(1 - height * height);
                way[t][i] = Vec{std::cos(angle) * flat, std::sin(angle) * flat, height};
            }
        }
    }
};
const Ways ways;

/// Axes of a view: to the right, up and towards the camera.
struct Axes {
    Vec right, up, near;
    // `apply` and `back` reverse each other only while the three axes are perpendicular and have
    // length 1.
    Vec apply(const Vec& p) const { return {p.dot(right), p.dot(up), p.dot(near)}; }
    Vec back(double x, double y, double depth) const { return right * x + up * y + near * depth; }
};

Axes towards(const Vec& near, const Vec& right) { return {right, near.cross(right), near}; }

/// Calls `paint(index, wa, wb, wc)` for every cell of a grid whose centre is in the triangle. `wa` to `wc` are the weights of the corners.
template <class Paint>
void fillTriangle(const Vec& a, const Vec& b, const Vec& c, int width, int height, Paint paint) {
    // Twice the triangle's area, with a sign for its winding. Dividing by it makes the weights
    // inside positive for both windings. Triangles seen edge-on are skipped, which also avoids a
    // division by zero.
    const double area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::abs(area) < 1e-9) return;
    const int left = std::max(0, static_cast<int>(std::min({a.x, b.x, c.x}))),
              right = std::min(width - 1, static_cast<int>(std::max({a.x, b.x, c.x})));
    const int top = std::max(0, static_cast<int>(std::min({a.y, b.y, c.y}))),
              bottom = std::min(height - 1, static_cast<int>(std::max({a.y, b.y, c.y})));
    for (int y = top; y <= bottom; ++y)
        for (int x = left; x <= right; ++x) {
            const double px = x + 0.5, py = y + 0.5;
            const double wb = ((px - a.x) * (c.y - a.y) - (py - a.y) * (c.x - a.x)) / area;
            const double wc = ((b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x)) / area;
            const double wa = 1 - wb - wc;
            // The tolerance accepts centres exactly on an edge. Both triangles at a shared edge
            // paint them, so no hole appears between the two.
            if (wa < -1e-9 || wb < -1e-9 || wc < -1e-9) continue;
            paint(static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x), wa, wb, wc);
        }
}

/// Shadow map. For each ray of sunlight, it stores how far the ray gets before it meets the model.
class SunMap {
public:
    // The depth axis points at the sun. The cross product needs a sun that is not straight
    // overhead, which holds for the results of `sunOf`.
    SunMap(const Mesh& mesh, const Vec& sun, double detail) : m_axes(towards(sun, Vec{0, 0, 1}.cross(sun).unit())) {
        double low[2] = {1e9, 1e9}, high[2] = {-1e9, -1e9};
        std::vector<Vec> points;
        points.reserve(mesh.vertices.size());
        for (const auto& vertex : mesh.vertices) {
            const Vec p = m_axes.apply(vertex.position);
            low[0] = std::min(low[0], p.x), high[0] = std::max(high[0], p.x);
            low[1] = std::min(low[1], p.y), high[1] = std::max(high[1], p.y);
            points.push_back(p);
        }
        // A border of one unit on each side keeps the outermost points inside the map. With
        // `detail` 4, a model 98 units wide has an extent of 100 and gets 400 cells. One of 998
        // units would need 4000, so it is held to 1024, at 1.024 cells per unit.
        m_x = low[0] - 1;
        m_y = low[1] - 1;
        const double extent = std::max({high[0] - low[0], high[1] - low[1], 1.0}) + 2;
        size = std::clamp(static_cast<int>(extent * detail), 64, 1024);
        m_scale = size / extent;
        m_cells.assign(static_cast<std::size_t>(size) * static_cast<std::size_t>(size), nothing);
        for (auto& p : points) p = {(p.x - m_x) * m_scale, (p.y - m_y) * m_scale, p.z};
        for (const auto& t : mesh.triangles) {
            const Vec &a = points[t.corner[0]], &b = points[t.corner[1]], &c = points[t.corner[2]];
            fillTriangle(a, b, c, size, size, [&](std::size_t at, double wa, double wb, double wc) {
                m_cells[at] = std::max(m_cells[at], static_cast<float>(a.z * wa + b.z * wb + c.z * wc));
            });
        }
    }

    /// Returns the light at a position, from 0 to 1. `spread` softens the edge of the shadow.
    double light(const Vec& at, double spread, int turn) const {
        static const double places[8][2] = {{0.2, 0.1}, {-0.4, 0.3},  {0.1, -0.5}, {-0.2, -0.7},
                                            {0.7, 0.2}, {-0.8, -0.1}, {0.4, 0.8},  {-0.3, 0.9}};
        const Vec p = m_axes.apply(at);
        // Rotates the places by the sample's own angle. Neighbouring samples then test different
        // spots, and averaging them turns the steps at the shadow's edge into a gradient.
        const double sine = ways.sine[turn], cosine = ways.cosine[turn];
        // Without this margin, a surface would shade itself, since a cell has one depth for an
        // area in which a sloping surface has many. Larger cells need more: it is 1.1 at 4 cells
        // per unit, but 2.6 at 1.
        const double slack = 0.6 + 2 / m_scale;
        int lit = 0;
        for (const auto& place : places) {
            const double x = p.x + (place[0] * cosine - place[1] * sine) * spread, y = p.y + (place[0] * sine + place[1] * cosine) * spread;
            const int column = static_cast<int>((x - m_x) * m_scale), row = static_cast<int>((y - m_y) * m_scale);
            // Places beyond the map and empty cells count as lit, as nothing is in the way there.
            // With 6 of the 8 places lit, the result is 0.75.
            if (column < 0 || row < 0 || column >= size || row >= size ||
                m_cells[static_cast<std::size_t>(row * size + column)] <= p.z + slack)
                ++lit;
        }
        return lit / 8.0;
    }

private:
    int size = 0;
    Axes m_axes;
    double m_x = 0, m_y = 0, m_scale = 1;
    std::vector<float> m_cells;
};

class Renderer {
public:
    // Keeps references to the mesh and the view, so both have to outlive the renderer. Members are
    // initialized in the order of their declaration, which matters here: the samples need the
    // sizes, the sun map needs the sun, and `rasterize` needs the samples and axes.
    Renderer(const Mesh& mesh, const View& view, int width, int height)
        : m_mesh(mesh),
          m_view(view),
          m_width(width * fine),
          m_height(height * fine),
          m_scale(view.scale * fine),
          m_samples(static_cast<std::size_t>(m_width) * static_cast<std::size_t>(m_height)),
          m_axes(camera(view)),
          m_sun(sunOf(view)),
          m_sunMap(mesh, m_sun, view.scale * 2) {
        rasterize();
    }

    // The size has to be the one given to the constructor, since each pixel reads its own block of
    // samples. The colours start at zero, so samples that `shade` leaves untouched stay
    // transparent.
    Picture paint(int width, int height) const {
        std::vector<float> colours(m_samples.size() * 4);
        for (int y = 0; y < m_height; ++y)
            for (int x = 0; x < m_width; ++x) shade(x, y, &colours[index(x, y) * 4]);
        if (m_view.lines > 0) drawLines(colours);
        Picture picture(width, height);
        for (int y = 0; y < height; ++y) {
            std::uint32_t* row = picture.row(y);
            for (int x = 0; x < width; ++x) row[x] = average(colours, x, y);
        }
        picture.touched();
        return picture;
    }

    static Axes camera(const View& view) {
        const double tilt = view.tilt * M_PI / 180, half = std::sqrt(0.5);
        const Vec near = Vec{half, -half, 0} * std::cos(tilt) + Vec{0, 0, std::sin(tilt)};
        return towards(near, {half, half, 0});
    }

    static Vec sunOf(const View& view) {
        const double half = std::sqrt(0.5);
        // Combines light from the camera's left, from its front and from above. The part from the
        // left is fixed and perpendicular to the others, so the sun is never straight overhead.
        // Its `z` stays above 0, which `Reach` needs for its division.
        return (Vec{half, half, 0} * -0.8 + Vec{half, -half, 0} * view.frontLight + Vec{0, 0, 1.25}).unit();
    }

private:
    std::size_t index(int x, int y) const {
        return static_cast<std::size_t>(y) * static_cast<std::size_t>(m_width) + static_cast<std::size_t>(x);
    }

    Vec worldAt(int x, int y, double depth) const {
        return m_axes.back((x + 0.5 - m_view.originX * fine) / m_scale, (m_view.originY * fine - y - 0.5) / m_scale, depth);
    }

    void rasterize() {
        std::vector<Vec> points;
        points.reserve(m_mesh.vertices.size());
        for (const auto& vertex : m_mesh.vertices) {
            const Vec p = m_axes.apply(vertex.position);
            // Only `x` and `y` are scaled to samples. Depth stays in units of the model, so the
            // depth limits in `openness` and `lineAt` don't depend on the scale.
            points.push_back({m_view.originX * fine + p.x * m_scale, m_view.originY * fine - p.y * m_scale, p.z});
        }
        for (const auto& t : m_mesh.triangles) {
            const Vec &a = points[t.corner[0]], &b = points[t.corner[1]], &c = points[t.corner[2]];
            const Vertex &va = m_mesh.vertices[t.corner[0]], &vb = m_mesh.vertices[t.corner[1]], &vc = m_mesh.vertices[t.corner[2]];
            fillTriangle(a, b, c, m_width, m_height, [&](std::size_t at, double wa, double wb, double wc) {
                Sample& sample = m_samples[at];
                const auto depth = static_cast<float>(a.z * wa + b.z * wb + c.z * wc);
                if (depth <= sample.depth) return;
                const Vec normal = va.normal * wa + vb.normal * wb + vc.normal * wc;
                sample = {depth,
                          {static_cast<float>(normal.x), static_cast<float>(normal.y), static_cast<float>(normal.z)},
                          static_cast<float>(va.u * wa + vb.u * wb + vc.u * wc),
                          static_cast<float>(va.v * wa + vb.v * wb + vc.v * wc),
                          t.material,
                          t.part};
            });
        }
    }

    /// Returns how open the surroundings of a surface point are: 1 if no surface is near, and less in corners.
    double openness(const Vec& at, const Vec& normal, int turn) const {
        int open = 0;
        constexpr int tries = Ways::count;
        for (int i = 0; i < tries; ++i) {
            Vec way = ways.way[turn][i];
            if (way.dot(normal) < 0) way = way * -1;
            // Starts slightly off the surface, so that it doesn't hide itself. As 5 and 12 have no
            // common divisor, the tries get twelve different distances from 2 to about 11.2. The
            // first is 2 + 10 * 3 / 12 = 4.5, the second 2 + 10 * 8 / 12 = 8.7.
            const Vec place = at + normal * 0.6 + way * (2 + 10 * ((i * 5 + 3) % tries) / double(tries));
            const Vec p = m_axes.apply(place);
            const int x = static_cast<int>(m_view.originX * fine + p.x * m_scale),
                      y = static_cast<int>(m_view.originY * fine - p.y * m_scale);
            if (x < 0 || y < 0 || x >= m_width || y >= m_height) {
                ++open;
                continue;
            }
            const double gap = m_samples[index(x, y)].depth - p.z;
            // `gap` is how far the visible surface lies in front of the tested place. Below 0.3,
            // the place is not hidden, which includes empty samples with their hugely negative
            // depth. Above 22, the surface in front is too distant to form a corner with this one.
            // Only values in between close a direction.
            if (gap < 0.3 || gap > 22) ++open;
        }
        return open / double(tries);
    }

    void shade(int x, int y, float* out) const {
        const Sample& sample = m_samples[index(x, y)];
        const int turn = static_cast<int>(chance(x, y, 77) * Ways::turns);
        if (sample.depth == nothing) {
            if (m_view.groundShadow) shadeGround(x, y, turn, out);
            return;
        }
        const Vec at = worldAt(x, y, sample.depth);
        Vec normal = Vec{sample.normal[0], sample.normal[1], sample.normal[2]}.unit();
        // Surfaces seen from behind are lit as if they faced the camera.
        if (normal.dot(m_axes.near) < 0) normal = normal * -1;
        const Surface surface = surfaceAt(m_mesh.materials[sample.material], sample.u, sample.v, at, normal);
        // Openness and shadow use the normal of the mesh. The tilt is applied later, so fine
        // relief changes the reflected light but not the places that are tested.
        const double open = openness(at, normal, turn);
        const double lit = m_sunMap.light(at + normal * 1.2, 1.6, turn);
        if (surface.tiltU != 0 || surface.tiltV != 0) {
            const Vec across = std::abs(normal.z) > 0.99 ? Vec{1, 0, 0} : Vec{0, 0, 1}.cross(normal).unit();
            normal = (normal + across * surface.tiltU * 0.5 + normal.cross(across) * surface.tiltV * 0.5).unit();
        }
        const double sun = std::max(0.0, normal.dot(m_sun)) * lit;
        // Surfaces that face up get sky light and no bounce, those that face down the reverse. An
        // open, level surface in full shadow gets 0.42, 0.42 and 0.5, plus 0.1 from `side`, so
        // shadows look slightly blue.
        const double sky = (0.5 + 0.5 * normal.z) * (0.45 + 0.55 * open), bounce = (0.5 - 0.5 * normal.z) * (0.3 + 0.7 * open);
        double light[3] = {0.92 * sun + 0.42 * sky + 0.3 * bounce, 0.85 * sun + 0.42 * sky + 0.24 * bounce,
                           0.7 * sun + 0.5 * sky + 0.2 * bounce};
        // Add some light everywhere, so that no side is too dark, and more on surfaces that face left.
        const double side = std::max(0.0, -normal.dot(m_axes.right)) * 0.12 + 0.1 * open;
        for (double& part : light) part += side;
        double shine = 0;
        if (surface.gloss > 0) {
            const Vec half = (m_sun + m_axes.near).unit();
            shine = std::pow(std::max(0.0, normal.dot(half)), 18) * surface.gloss * (0.3 + 0.7 * lit);
            const double mirror = normal.z * 0.5 + 0.5;
            for (double& part : light) part *= 1 - surface.gloss * 0.35 + surface.gloss * 0.6 * step(0.35, 0.75, mirror);
        }
        const double colour[3] = {surface.colour.red, surface.colour.green, surface.colour.blue};
        for (int i = 0; i < 3; ++i)
            out[i] =
                static_cast<float>(surface.gloss < 0 ? colour[i] : std::min(1.0, colour[i] * light[i] + shine * (i == 2 ? 0.75 : 0.95)));
        out[3] = 1;
    }

    /// Shades a sample that shows no part of the model. Only the model's shadow on the ground is painted.
    void shadeGround(int x, int y, int turn, float* out) const {
        // Every depth gives a point on the same line of sight, so 0 serves as the start. The next
        // step follows that line to the ground at `z` = 0: at a tilt of 30, a start at `z` = 4
        // moves by 4 / 0.5 = 8 units.
        const Vec eye = worldAt(x, y, 0);
        const Vec at = eye - m_axes.near * (eye.z / m_axes.near.z);
        const double dark = (1 - m_sunMap.light(at, 3, turn)) * 0.42;
        out[0] = static_cast<float>(0.12 * dark);
        out[1] = static_cast<float>(0.08 * dark);
        out[2] = static_cast<float>(0.12 * dark);
        out[3] = static_cast<float>(dark);
    }

    /// Draws dark lines where one part is in front of another, and weaker ones between adjacent parts and at edges.
    void drawLines(std::vector<float>& colours) const {
        const std::vector<float> before = colours;
        for (int y = 0; y < m_height; ++y)
            for (int x = 0; x < m_width; ++x) {
                const double line = lineAt(x, y) * m_view.lines;
                if (line <= 0) continue;
                float* out = &colours[index(x, y) * 4];
                // At strength 1, a line of 0.5 turns a red of 0.8 into 0.8 * 0.5 + (0.13 * 0.7 +
                // 0.8 * 0.18) * 0.5, about 0.52.
                const float keep = static_cast<float>(1 - std::min(1.0, line));
                const float dark[3] = {0.13f, 0.07f, 0.05f};
                // Mix the colour of the line with a dark tone of the surface.
                for (int i = 0; i < 3; ++i)
                    out[i] = out[i] * keep + (dark[i] * 0.7f + before[index(x, y) * 4 + static_cast<std::size_t>(i)] * 0.18f) * (1 - keep);
                out[3] = std::max(out[3], 1 - keep);
            }
    }

    double lineAt(int x, int y) const {
        const Sample& here = m_samples[index(x, y)];
        double line = 0;
        // A diagonal step is 1.41 times as long as a straight one, so 3 of them reach about as far
        // as 4 straight ones. This keeps the line's width even, at about 1.3 pixels.
        constexpr int wide = fine + 1, slant = fine;
        static const int places[8][2] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}};
        for (const auto& place : places) {
            const int reach = place[0] && place[1] ? slant : wide;
            const int farX = x + place[0] * reach, farY = y + place[1] * reach;
            if (farX >= 0 && farY >= 0 && farX < m_width && farY < m_height) {
                // An empty sample is behind every real surface, so the silhouette gets the full
                // strength of 1. Within the model, the step in depth has to exceed 7 units and
                // lead to another part.
                const Sample& far = m_samples[index(farX, farY)];
                // Draw the line on the farther surface, so that thin parts keep their width.
                if (far.depth > here.depth + 7 && (here.depth == nothing || far.part != here.part))
                    line = std::max(line, here.depth == nothing ? 1.0 : 0.8);
            }
            const int nearX = x + place[0], nearY = y + place[1];
            if (here.depth == nothing || nearX < 0 || nearY < 0 || nearX >= m_width || nearY >= m_height) continue;
            const Sample& near = m_samples[index(nearX, nearY)];
            if (near.depth == nothing) continue;
            // For normals of length 1, this is 1 minus the cosine of the angle between them, so
            // 0.3 is exceeded from about 46 degrees.
            const double turned = 1 - (near.normal[0] * here.normal[0] + near.normal[1] * here.normal[1] + near.normal[2] * here.normal[2]);
            if (near.part != here.part || turned > 0.3) line = std::max(line, 0.5);
        }
        return line;
    }

    std::uint32_t average(const std::vector<float>& colours, int x, int y) const {
        // The colours are already multiplied by their opacity, so a plain mean doesn't darken the
        // edges. With 3 of 9 samples opaque at a red of 0.6 and the others empty, the pixel gets
        // red 51 and opacity 85.
        double sum[4] = {};
        for (int j = 0; j < fine; ++j)
            for (int i = 0; i < fine; ++i) {
                const float* from = &colours[index(x * fine + i, y * fine + j) * 4];
                for (int k = 0; k < 4; ++k) sum[k] += from[k];
            }
        const auto part = [&sum](int k) {
            return static_cast<std::uint32_t>(std::lround(std::clamp(sum[k] / (fine * fine), 0.0, 1.0) * 255));
        };
        const std::uint32_t alpha = part(3);
        return alpha << 24 | std::min(part(0), alpha) << 16 | std::min(part(1), alpha) << 8 | std::min(part(2), alpha);
    }

    const Mesh& m_mesh;
    const View& m_view;
    int m_width, m_height;
    double m_scale;
    std::vector<Sample> m_samples;
    Axes m_axes;
    Vec m_sun;
    SunMap m_sunMap;
};

/// Part of the image that the model and its shadow can cover.
struct Reach {
    int left, top, right, bottom;
    Reach(const Mesh& mesh, const View& view, int width, int height) : left(width), top(height), right(0), bottom(0) {
        const Axes axes = Renderer::camera(view);
        const Vec sun = Renderer::sunOf(view);
        const auto take = [&](const Vec& at) {
            const Vec p = axes.apply(at);
            const double x = view.originX + p.x * view.scale, y = view.originY - p.y * view.scale;
            left = std::min(left, static_cast<int>(x) - 6), right = std::max(right, static_cast<int>(x) + 7);
            top = std::min(top, static_cast<int>(y) - 6), bottom = std::max(bottom, static_cast<int>(y) + 7);
        };
        for (const auto& vertex : mesh.vertices) {
            take(vertex.position);
            // Follows the sunlight from the vertex down to the ground. With a `frontLight` of
            // 0.15, the shadow of a vertex at height 10 falls about 6.5 units away.
            if (view.groundShadow && vertex.position.z > 0) take(vertex.position - sun * (vertex.position.z / sun.z));
        }
        // `right` and `bottom` depend on the corrected `left` and `top`. At least one pixel
        // remains, even if the mesh is empty or outside the picture.
        left = std::clamp(left, 0, width - 1), right = std::clamp(right, left + 1, width);
        top = std::clamp(top, 0, height - 1), bottom = std::clamp(bottom, top + 1, height);
    }
};

}

View fitted(const Mesh& mesh, View view, double left, double top, double width, double height) {
    Mesh turned;
    // Measures a turned copy, since the model's outline depends on the turn and `render` applies
    // the same one. Shadow and lines are not measured, so they can extend beyond the box.
    turned.add(mesh, Placement::of({}, {0, 0, view.turn}));
    const Axes axes = Renderer::camera(view);
    double low[2] = {1e9, 1e9}, high[2] = {-1e9, -1e9};
    for (const auto& vertex : turned.vertices) {
        const Vec p = axes.apply(vertex.position);
        low[0] = std::min(low[0], p.x), high[0] = std::max(high[0], p.x);
        low[1] = std::min(low[1], p.y), high[1] = std::max(high[1], p.y);
    }
    // The tighter direction decides. For a box at `left` 10 with `width` 100 and a model from -20
    // to 30, the scale is 2 and the origin 10 + 50 - 5 * 2 = 50, which puts the edges at 10 and
    // 110.
    view.scale = std::min(width / (high[0] - low[0]), height / (high[1] - low[1]));
    view.originX = left + width / 2 - (low[0] + high[0]) / 2 * view.scale;
    view.originY = top + height / 2 + (low[1] + high[1]) / 2 * view.scale;
    return view;
}

Picture render(const Mesh& mesh, const View& view, int width, int height) {
    Mesh turned;
    turned.add(mesh, Placement::of({}, {0, 0, view.turn}));
    const Reach reach(turned, view, width, height);
    // Moves the origin so that the part begins at (0, 0): with `reach.left` at 40, an origin of
    // 100 becomes 60. The renderer refers to `near` and `turned`, so they have to exist until it
    // has painted.
    View near = view;
    near.originX -= reach.left;
    near.originY -= reach.top;
    const int partWidth = reach.right - reach.left, partHeight = reach.bottom - reach.top;
    Picture whole(width, height);
    whole.draw(Renderer(turned, near, partWidth, partHeight).paint(partWidth, partHeight), reach.left, reach.top);
    return whole;
}

}
