/*
 * Inverts affine transforms and finds the upright box around a transformed rectangle.
 */
#include "engine/base/Geometry.h"

namespace engine {

Transform Transform::inverted() const {
    float determinant = a * d - b * c;
    if (determinant == 0 || !std::isfinite(determinant)) return {0, 0, 0, 0, 0, 0};
    float f = 1 / determinant;
    return {f * d, -f * b, -f * c, f * a, f * (c * ty - d * tx), f * (b * tx - a * ty)};
}

Rect Transform::apply(const Rect& r) const {
    Point origin = apply(r.origin);
    Point across{a * r.size.width, b * r.size.width};
    Point up{c * r.size.height, d * r.size.height};
    // An edge vector moves the low corner only where it is negative. With a=0, b=1, c=-1, d=0, a 4
    // by 2 rectangle at the origin gets left -2, width 2 and height 4.
    float left = origin.x + std::min(0.0f, across.x) + std::min(0.0f, up.x);
    float bottom = origin.y + std::min(0.0f, across.y) + std::min(0.0f, up.y);
    return {left, bottom, std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
}

}
