#pragma once

#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

#include "tools/art/Recipe.h"

namespace art {

/// Vector. x points to the lower right of the image, y to the upper right, z up.
struct Vec {
    double x = 0, y = 0, z = 0;
    Vec operator+(const Vec& o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec operator-(const Vec& o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec operator*(double s) const { return {x * s, y * s, z * s}; }
    double dot(const Vec& o) const { return x * o.x + y * o.y + z * o.z; }
    Vec cross(const Vec& o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    double length() const { return std::sqrt(dot(*this)); }
    Vec unit() const {
        const double l = length();
        return l > 0 ? *this * (1 / l) : *this;
    }
};

/// Rotation in degrees: first `roll` about y, then `lean` about x, then `turn` about z.
struct Angles {
    double roll = 0, lean = 0, turn = 0;
};

/// Transform that scales, rotates and then moves.
struct Placement {
    Vec column[3] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    Vec origin;
    static Placement of(const Vec& origin, const Angles& angles = {}, const Vec& scale = {1, 1, 1});
    Vec direction(const Vec& v) const { return column[0] * v.x + column[1] * v.y + column[2] * v.z; }
    Vec point(const Vec& v) const { return direction(v) + origin; }
};

/// Appearance of a surface: a pattern in two colours.
struct Material {
    enum class Pattern {
        Plain,
        Stone,
        Rock,
        Tiles,
        Planks,
        Thatch,
        Timber,
        Leaves,
        Metal,
        Cloth,
        Glow,
        Grass,
        Earth,
        Cobbles,
        Water,
        Field,
        Skin
    };
    Pattern pattern = Pattern::Plain;
    Colour colour, second;
    double size = 1;
    static Material of(const std::string& name, const Line& line);
};

struct Vertex {
    Vec position, normal;
    double u = 0, v = 0;  // texture coordinates, in the model's units
};

struct Mesh {
    struct Triangle {
        std::uint32_t corner[3];
        std::uint16_t material;
        std::uint16_t part;  // outlines are drawn between different parts
    };
    std::vector<Vertex> vertices;
    std::vector<Triangle> triangles;
    std::vector<Material> materials;
    std::uint16_t parts = 0;

    void add(const Mesh& other, const Placement& placement);
    /// Adds a flat polygon. Its corners are counter-clockwise as seen from outside.
    void face(const std::vector<Vec>& corners, std::uint16_t material = 0);
    /// Adds a curved surface. `surface` returns the vertex for each position from (0, 0) to (1, 1).
    template <class Surface>
    void sheet(int across, int along, Surface surface) {
        const auto first = static_cast<std::uint32_t>(vertices.size());
        for (int j = 0; j <= along; ++j)
            for (int i = 0; i <= across; ++i) vertices.push_back(surface(double(i) / across, double(j) / along));
        const auto row = static_cast<std::uint32_t>(across + 1);
        for (std::uint32_t j = 0; j < static_cast<std::uint32_t>(along); ++j)
            for (std::uint32_t i = 0; i < static_cast<std::uint32_t>(across); ++i) {
                const std::uint32_t a = first + j * row + i;
                triangles.push_back({{a, a + 1, a + row + 1}, 0, 0});
                triangles.push_back({{a, a + row + 1, a + row}, 0, 0});
            }
    }
};

/// Builds 3D models from the `model` sections of the recipes. `phase`, from 0 to 1, is the moment of an animation that moves parts with
/// `swing` or `whirl`.
class Models {
public:
    explicit Models(const Recipes& recipes, double phase = 0);
    /// Builds the model of this name. `user` is the recipe line that uses the model; its values replace each `$name` in the model.
    Mesh build(const std::string& name, const Line& user, int depth = 0) const;

private:
    Mesh buildLine(const Line& line, int depth) const;
    std::map<std::string, const Section*> m_sections;
    double m_phase;
};

}
