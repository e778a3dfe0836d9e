// Shapes for large maps: painted ground with roads, water and woods, and models on it.
#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

#include "tools/art/Noise.h"
#include "tools/art/Parallel.h"
#include "tools/art/Render.h"
#include "tools/art/Shape.h"

namespace art {
namespace {

constexpr double unit = 1.697;  // pixels per unit of a model; 100 units are one step of the grid

/// Position of a `map` section's grid in the image: u runs to the upper right, v to the upper left.
struct Grid {
    double left, top;     // position of the painted part of the map
    double height;        // height of the whole map
    double footX, footY;  // position of (0, 0) in map points, y upwards

    void toPicture(double u, double v, double& x, double& y) const {
        x = footX + 120 * (u - v) - left;
        y = height - footY - 60 * (u + v) - top;
    }
    /// Returns the position on the ground that a pixel shows, in a model's units.
    Vec toGround(double x, double y) const {
        const double across = (x + left - footX) / 120, up = (height - top - y - footY) / 60;
        return {-(up - across) * 50, (up + across) * 50, 0};
    }
};

/// Mask of one kind of ground, such as water. It contains how much of each pixel that ground covers.
class Mask {
public:
    Mask(int width, int height) : m_picture(width + 2 * rim, height + 2 * rim) {
        cairo_translate(m_picture.brush(), rim, rim);
        cairo_set_line_join(m_picture.brush(), CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(m_picture.brush(), CAIRO_LINE_CAP_ROUND);
    }
    void draw(const Grid& grid, const Line& line, bool closed) {
        cairo_t* brush = m_picture.brush();
        for (std::size_t i = 1; i < line.wordCount(); ++i) {
            const auto point = splitNumbers(line.word(i));
            double x = 0, y = 0;
            grid.toPicture(point.at(0), point.at(1), x, y);
            cairo_line_to(brush, x, y);
        }
        cairo_save(brush);
        cairo_scale(brush, 1, 0.5);  // Flatten the lines, because the ground is seen at an angle.
        cairo_set_line_width(brush, line.number("width", 40));
        cairo_set_source_rgb(brush, 1, 1, 1);
        if (closed) cairo_fill_preserve(brush);
        cairo_stroke(brush);
        cairo_restore(brush);
    }
    void soften(double blur) {
        m_picture = m_picture.silhouette({1, 1, 1, 1}, 0, blur);
        for (int y = 0; y < m_picture.height(); ++y) m_rows.push_back(m_picture.row(y));
    }
    double at(double x, double y) const {
        const int column = std::clamp(static_cast<int>(x) + rim, 0, m_picture.width() - 1),
                  row = std::clamp(static_cast<int>(y) + rim, 0, m_picture.height() - 1);
        return (m_rows[static_cast<std::size_t>(row)][column] >> 24) / 255.0;
    }

private:
    static constexpr int rim = 40;  // extra border, so that neighbouring pieces are blurred alike at their common edge
    Picture m_picture;
    std::vector<const std::uint32_t*> m_rows;
};

struct Stamp {
    std::string model;
    double turn, size, x, y;
};

class MapPainter {
public:
    MapPainter(const Canvas& canvas, const Section& section)
        : m_canvas(canvas),
          m_section(section),
          m_grid(gridOf(canvas, section)),
          m_width(canvas.picture.width()),
          m_height(canvas.picture.height()) {}

    void paint() {
        for (const char* kind : {"road", "path", "water", "town", "sand"}) m_masks.emplace(kind, Mask(m_width, m_height));
        for (const auto& entry : m_section.entries) {
            const auto mask = m_masks.find(entry.line.word(0));
            if (mask != m_masks.end()) mask->second.draw(m_grid, entry.line, entry.line.has("closed"));
        }
        m_masks.at("water").soften(14);
        m_masks.at("path").soften(6);
        m_masks.at("town").soften(20);
        m_masks.at("sand").soften(16);
        m_masks.at("road").soften(3);
        paintGround();
        placeStamps();
        drawStamps();
    }

private:
    static Grid gridOf(const Canvas& canvas, const Section& section) {
        const auto part = canvas.line.numbers("part"), foot = section.heading.numbers("foot");
        return {part.at(0), part.at(1), section.heading.number("height", 0), foot.at(0), foot.at(1)};
    }

    Material material(const std::string& name) const { return Material::of(name, m_section.heading); }

    void paintGround() {
        const Material grass = material("grass"), cobbles = material("cobbles"), earth = material("earth"), water = material("water");
        Material sand = earth;
        sand.colour = {0.88, 0.78, 0.55, 1};
        sand.second = {0.78, 0.66, 0.43, 1};
        const Vec up{0, 0, 1};
        std::uint32_t* rows = m_canvas.picture.row(0);
        const std::ptrdiff_t stride = m_canvas.picture.row(1) - rows;
        const Mask &town = m_masks.at("town"), &sands = m_masks.at("sand"), &path = m_masks.at("path"), &roads = m_masks.at("road"),
                   &waters = m_masks.at("water");
        constexpr int band = 64;
        inParallel(static_cast<std::size_t>((m_height + band - 1) / band), [&](std::size_t number) {
            for (int y = static_cast<int>(number) * band; y < std::min(m_height, static_cast<int>(number + 1) * band); ++y) {
                std::uint32_t* row = rows + static_cast<std::ptrdiff_t>(y) * stride;
                for (int x = 0; x < m_width; ++x) {
                    const Vec at = m_grid.toGround(x, y);
                    // Make the edges of water, sand and paths irregular.
                    const double ragX = x + (hills(at.x * 0.11, at.y * 0.11, 91) - 0.5) * 16,
                                 ragY = y + (hills(at.x * 0.11, at.y * 0.11, 92) - 0.5) * 9;
                    const auto share = [&](const Mask& mask) { return mask.at(ragX, ragY); };
                    Colour colour = surfaceAt(grass, at.x, at.y, at, up).colour;
                    const auto lay = [&](const Material& m, double amount) {
                        if (amount > 0) colour = colour.mixed(surfaceAt(m, at.x, at.y, at, up).colour, amount);
                    };
                    lay(earth, share(town) < 0.01 ? 0 : share(town) * 0.22 * step(0.35, 0.6, cloud(at.x * 0.02, at.y * 0.02, 93)));
                    lay(sand, step(0.3, 0.6, share(sands)));
                    lay(earth, step(0.35, 0.6, share(path)));
                    const double road = roads.at(x, y);
                    if (road > 0) {
                        lay(cobbles, step(0.4, 0.6, road));
                        colour = colour.lit(-0.35 * (1 - std::min(1.0, std::abs(road - 0.45) / 0.3)));  // darker edge of a road
                    }
                    paintWater(colour, share(waters), water, sand, at);
                    const double light = 1.06 + 0.12 * (cloud(at.x * 0.004, at.y * 0.004, 94) - 0.5);
                    const auto part = [light](double value) {
                        return static_cast<std::uint32_t>(std::lround(std::clamp(value * light, 0.0, 1.0) * 255));
                    };
                    row[x] = 0xff000000u | part(colour.red * 1.03) << 16 | part(colour.green) << 8 | part(colour.blue * 0.95);
                }
            }
        });
        m_canvas.picture.touched();
    }

    /// Paints water over the ground: `share` is how much of the pixel is water. From the edge inwards, the water has a bank, foam and a
    /// deep part.
    static void paintWater(Colour& colour, double share, const Material& water, const Material& sand, const Vec& at) {
        if (share <= 0.12) return;
        const Vec up{0, 0, 1};
        colour = colour.mixed(surfaceAt(sand, at.x, at.y, at, up).colour, step(0.12, 0.3, share));
        if (share <= 0.36) return;
        const Colour deep = surfaceAt(water, at.x, at.y, at, up).colour;
        const Colour shallow = deep.mixed({0.55, 0.82, 0.78, 1}, 0.55);
        colour = colour.mixed(shallow.mixed(deep, step(0.45, 0.85, share)), step(0.36, 0.4, share));
        const double foam = step(0.37, 0.41, share) * (1 - step(0.43, 0.5, share));
        colour = colour.mixed({0.95, 0.98, 0.96, 1}, foam * 0.75);
    }

    void add(const Line& line, const std::string& model, double u, double v, double turn, double size) {
        double x = 0, y = 0;
        m_grid.toPicture(u, v, x, y);
        if (x < -400 || y < -100 || x > m_width + 400 || y > m_height + 500) return;
        m_stamps.push_back({model, turn + line.number("turn", 0), size * line.number("size", 1), x, y});
    }

    /// Places the models of lines such as `stand MODEL u,v …`, `row MODEL u,v u,v step=2` and `wood MODEL MODEL … area=u,v,u,v thick=1`.
    void placeStamps() {
        for (const auto& entry : m_section.entries) {
            const Line& line = entry.line;
            if (line.word(0) == "stand") {
                for (std::size_t i = 2; i < line.wordCount(); ++i) {
                    const auto at = splitNumbers(line.word(i));
                    add(line, line.word(1), at.at(0), at.at(1), 0, 1);
                }
            } else if (line.word(0) == "row") {
                const auto from = splitNumbers(line.word(2)), to = splitNumbers(line.word(3));
                const double length = std::hypot(to.at(0) - from.at(0), to.at(1) - from.at(1));
                const int count = static_cast<int>(std::lround(length / line.number("step", 1)));
                for (int i = 0; i <= count; ++i) {
                    const double t = double(i) / count;
                    add(line, line.word(1), from[0] + (to[0] - from[0]) * t, from[1] + (to[1] - from[1]) * t, 0, 1);
                }
            } else if (line.word(0) == "wood") {
                plant(line);
            }
        }
        std::stable_sort(m_stamps.begin(), m_stamps.end(), [](const Stamp& a, const Stamp& b) { return a.y < b.y; });
    }

    /// Scatters the models of a `wood` line, but not on roads, paths, water, building plots and `keepout` areas.
    void plant(const Line& line) {
        const auto area = line.numbers("area");
        const double spread = line.number("every", 0.35);
        const int seed = static_cast<int>(line.number("seed", 1));
        for (int i = static_cast<int>(area.at(0) / spread); i < area.at(2) / spread; ++i)
            for (int j = static_cast<int>(area.at(1) / spread); j < area.at(3) / spread; ++j) {
                if (chance(i, j, seed) > line.number("thick", 0.7)) continue;
                const double u = (i + chance(i, j, seed + 1)) * spread, v = (j + chance(i, j, seed + 2)) * spread;
                if (hills(u * 0.5, v * 0.5, seed + 3) < line.number("clearings", 0)) continue;
                if (!isFree(u, v)) continue;
                const std::size_t kind = 1 + static_cast<std::size_t>(chance(i, j, seed + 4) * static_cast<double>(line.wordCount() - 1));
                add(line, line.word(kind), u, v, 0, 0.8 + 0.1 * std::floor(chance(i, j, seed + 5) * 5));
            }
    }

    bool isFree(double u, double v) const {
        double x = 0, y = 0;
        m_grid.toPicture(u, v, x, y);
        for (const char* kind : {"road", "path", "water"})
            for (const double side : {-14.0, 14.0})
                if (m_masks.at(kind).at(x + side, y) > 0.1) return false;
        for (const auto& section : m_canvas.recipes.sections) {
            if (section.heading.word(0) != "places") continue;
            for (const auto& entry : section.entries) {
                const std::string name = entry.line.word(0);
                if (name.compare(0, 6, "m_node") != 0) continue;
                const int plot = std::stoi(name.substr(6));
                const double wide = plot == 0 ? 260 : 120, halfY = plot == 0 ? 150 : 74;
                const double plotX = std::stod(entry.line.word(1)) + wide - m_grid.left,
                             plotY = m_grid.height - std::stod(entry.line.word(2)) - halfY - m_grid.top;
                // A tree hides a building behind it, so keep the ground in front of a plot free as well.
                if (std::abs(x - plotX) / (wide + 26) + std::abs(y - plotY - 8) / (wide / 2 + 22) < 1) return false;
            }
        }
        for (const auto& entry : m_section.entries) {
            if (entry.line.word(0) != "keepout") continue;
            const auto area = entry.line.numbers("area");
            if (u > area.at(0) && v > area.at(1) && u < area.at(2) && v < area.at(3)) return false;
        }
        return true;
    }

    /// Draws all models. Each combination of model, rotation and size is rendered only once.
    void drawStamps() {
        std::map<std::string, std::pair<Stamp, std::unique_ptr<Picture>>> pictures;
        const auto key = [](const Stamp& stamp) { return stamp.model + std::to_string(stamp.turn) + std::to_string(stamp.size); };
        for (const auto& stamp : m_stamps) pictures[key(stamp)].first = stamp;
        std::vector<std::pair<Stamp, std::unique_ptr<Picture>>*> all;
        for (auto& picture : pictures) all.push_back(&picture.second);
        inParallel(all.size(), [&](std::size_t i) {
            View view;
            view.scale = unit * all[i]->first.size;
            view.originX = side / 2;
            view.originY = side * rise;
            view.turn = all[i]->first.turn;
            all[i]->second =
                std::make_unique<Picture>(render(Models(m_canvas.recipes).build(all[i]->first.model, m_section.heading), view, side, side));
        });
        for (const auto& stamp : m_stamps)
            m_canvas.picture.draw(*pictures[key(stamp)].second, std::round(stamp.x - side / 2), std::round(stamp.y - side * rise));
    }

    static constexpr int side = 480;
    static constexpr double rise = 0.7;
    const Canvas& m_canvas;
    const Section& m_section;
    Grid m_grid;
    int m_width, m_height;
    std::map<std::string, Mask> m_masks;
    std::vector<Stamp> m_stamps;
};

/// Paints a part of a `map` section, for lines of the form `map of=NAME part=LEFT,TOP`.
void paintMap(const Canvas& c) {
    for (const auto& section : c.recipes.sections)
        if (section.heading.word(0) == "map" && section.heading.word(1) == c.line.text("of")) {
            MapPainter(c, section).paint();
            return;
        }
    throw std::runtime_error("no map: " + c.line.text("of"));
}

/// Returns smooth noise that repeats seamlessly after each `period`.
double endlessHills(double u, double v, int period, int seed) {
    const auto wrap = [period](int n) { return ((n % period) + period) % period; };
    const int i = static_cast<int>(std::floor(u)), j = static_cast<int>(std::floor(v));
    const double a = smooth(u - i), b = smooth(v - j);
    const auto at = [&](int x, int y) { return chance(wrap(x), wrap(y), seed); };
    return (at(i, j) * (1 - a) + at(i + 1, j) * a) * (1 - b) + (at(i, j + 1) * (1 - a) + at(i + 1, j + 1) * a) * b;
}

/// Paints a diamond of the world map's ground, whose edges match those of every other diamond. `spot` is a material in the middle, and
/// `reach` is the size of that spot relative to the diamond.
void paintDiamond(const Canvas& c) {
    const Material grass = Material::of("grass", c.line);
    const bool spotted = c.line.has("spot");
    const Material spot = Material::of(c.line.text("spot", "earth"), Line::parse("", &c.recipes.palette));
    const double reach = c.number("reach", 0.6);
    const int seed = static_cast<int>(c.number("seed", 1));
    const Vec up{0, 0, 1};
    const int left = std::max(0, static_cast<int>(c.left)), right = std::min(c.picture.width(), static_cast<int>(c.left + c.width));
    const int top = std::max(0, static_cast<int>(c.top)), bottom = std::min(c.picture.height(), static_cast<int>(c.top + c.height));
    for (int y = top; y < bottom; ++y) {
        std::uint32_t* row = c.picture.row(y);
        for (int x = left; x < right; ++x) {
            const double across = (x + 0.5 - c.left) / c.width * 2 - 1, down = (y + 0.5 - c.top) / c.height * 2 - 1;
            // Paint slightly more than the cell, so that no gap shows between neighbours.
            const double edge = std::abs(across) + std::abs(down);
            if (edge > 1.02) continue;
            const double u = (across + down) / 2 + 0.5, v = (down - across) / 2 + 0.5;
            const double tone = 0.25 + endlessHills(u * 3, v * 3, 3, 5) * 0.12 + endlessHills(u * 9, v * 9, 9, 6) * 0.2 +
                                endlessHills(u * 40, v * 40, 40, 7) * 0.2;
            Colour colour = grass.second.mixed(grass.colour, step(0.25, 0.75, tone));
            if (spotted) {
                const double share = reach - edge + (cloud(across * 3 + seed * 7, down * 3, seed) - 0.5) * 0.7;
                const Vec at{across * 90 + seed * 300, down * 90, 0};
                colour = colour.mixed(surfaceAt(spot, at.x, at.y, at, up).colour, step(0, 0.12, share));
            }
            const auto part = [](double value) { return static_cast<std::uint32_t>(std::lround(std::clamp(value, 0.0, 1.0) * 255)); };
            row[x] = 0xff000000u | part(colour.red) << 16 | part(colour.green) << 8 | part(colour.blue);
        }
    }
    c.picture.touched();
}

const ShapeEntry entries[] = {{"map", paintMap}, {"diamond", paintDiamond}};

}
}
