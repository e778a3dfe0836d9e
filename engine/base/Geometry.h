#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

/// A position or a distance, usually in points, with y growing upwards.
struct Point {
    float x = 0, y = 0;
    constexpr Point() = default;
    constexpr Point(float x, float y) : x(x), y(y) {}
    constexpr Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    constexpr Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    constexpr Point operator-() const { return {-x, -y}; }
    constexpr Point operator*(float f) const { return {x * f, y * f}; }
    constexpr Point operator/(float f) const { return {x / f, y / f}; }
    Point& operator+=(Point o) {
        x += o.x;
        y += o.y;
        return *this;
    }
    Point& operator-=(Point o) {
        x -= o.x;
        y -= o.y;
        return *this;
    }
    constexpr bool operator==(Point o) const { return x == o.x && y == o.y; }
    constexpr bool operator!=(Point o) const { return !(*this == o); }
    float length() const { return std::hypot(x, y); }
    float distance(Point o) const { return (*this - o).length(); }
    bool equals(Point o) const { return *this == o; }
};

struct Size {
    float width = 0, height = 0;
    constexpr Size() = default;
    constexpr Size(float w, float h) : width(w), height(h) {}
    constexpr Size operator+(Size o) const { return {width + o.width, height + o.height}; }
    constexpr Size operator-(Size o) const { return {width - o.width, height - o.height}; }
    constexpr Size operator*(float f) const { return {width * f, height * f}; }
    constexpr Size operator/(float f) const { return {width / f, height / f}; }
    constexpr bool operator==(Size o) const { return width == o.width && height == o.height; }
    constexpr bool operator!=(Size o) const { return !(*this == o); }
    bool equals(Size o) const { return *this == o; }
};

/// `origin` is the corner with the lowest x and y.
struct Rect {
    Point origin;
    Size size;
    constexpr Rect() = default;
    constexpr Rect(Point o, Size s) : origin(o), size(s) {}
    constexpr Rect(float x, float y, float w, float h) : origin(x, y), size(w, h) {}
    constexpr float getMinX() const { return origin.x; }
    constexpr float getMidX() const { return origin.x + size.width / 2; }
    constexpr float getMaxX() const { return origin.x + size.width; }
    constexpr float getMinY() const { return origin.y; }
    constexpr float getMidY() const { return origin.y + size.height / 2; }
    constexpr float getMaxY() const { return origin.y + size.height; }
    /// Returns whether the point is inside the rectangle or on its edge.
    constexpr bool containsPoint(Point p) const { return p.x >= getMinX() && p.x <= getMaxX() && p.y >= getMinY() && p.y <= getMaxY(); }
    constexpr bool intersectsRect(const Rect& o) const {
        return getMaxX() >= o.getMinX() && o.getMaxX() >= getMinX() && getMaxY() >= o.getMinY() && o.getMaxY() >= getMinY();
    }
    constexpr bool operator==(const Rect& o) const { return origin == o.origin && size == o.size; }
    constexpr bool operator!=(const Rect& o) const { return !(*this == o); }
};

/// Colour without opacity. Each part is from 0 to 255.
struct Color3 {
    std::uint8_t r = 255, g = 255, b = 255;
    constexpr Color3() = default;
    constexpr Color3(int r, int g, int b)
        : r(static_cast<std::uint8_t>(r)), g(static_cast<std::uint8_t>(g)), b(static_cast<std::uint8_t>(b)) {}
    constexpr bool operator==(Color3 o) const { return r == o.r && g == o.g && b == o.b; }
    constexpr bool operator!=(Color3 o) const { return !(*this == o); }
};

/// Colour with opacity. Each part is from 0 to 255.
struct Color4 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr Color4() = default;
    constexpr Color4(int r, int g, int b, int a)
        : r(static_cast<std::uint8_t>(r)),
          g(static_cast<std::uint8_t>(g)),
          b(static_cast<std::uint8_t>(b)),
          a(static_cast<std::uint8_t>(a)) {}
    constexpr Color4(Color3 c, int a = 255) : Color4(c.r, c.g, c.b, a) {}
    constexpr bool operator==(Color4 o) const { return r == o.r && g == o.g && b == o.b && a == o.a; }
};

/// Colour with opacity. Each part is from 0 to 1.
struct Color4F {
    float r = 1, g = 1, b = 1, a = 1;
    constexpr Color4F() = default;
    constexpr Color4F(float r, float g, float b, float a) : r(r), g(g), b(b), a(a) {}
};

inline constexpr Color3 WHITE{255, 255, 255};
inline constexpr Color3 BLACK{0, 0, 0};
inline constexpr Color3 RED{255, 0, 0};
inline constexpr Color3 GREEN{0, 255, 0};
inline constexpr Color3 BLUE{0, 0, 255};
inline constexpr Color3 YELLOW{255, 255, 0};
inline constexpr Color3 GRAY{166, 166, 166};

/// Affine transform: x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    constexpr Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// Returns the transform that applies `inner` first, then this one.
    constexpr Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    /// Returns the inverse transform. If there is none, as with a scale of 0, all members of the result are 0.
    Transform inverted() const;
    /// Returns the bounding box of the transformed rectangle.
    Rect apply(const Rect& r) const;
};

/// Factors for blending a drawn pixel (`src`) with the pixel below it (`dst`), as OpenGL constants.
struct BlendFunc {
    unsigned src = 1;       // GL_ONE: textures are premultiplied
    unsigned dst = 0x0303;  // GL_ONE_MINUS_SRC_ALPHA
    constexpr bool operator==(BlendFunc o) const { return src == o.src && dst == o.dst; }
    constexpr bool operator!=(BlendFunc o) const { return !(*this == o); }
    constexpr bool operator<(BlendFunc o) const { return src != o.src ? src < o.src : dst < o.dst; }
};

}
