#pragma once

#include <cmath>
#include <cstdint>

namespace art {

/// Returns a random number from 0 to 1, always the same for the same position.
inline double chance(int x, int y, int seed = 0) {
    auto n = static_cast<std::uint32_t>(x) * 374761393u + static_cast<std::uint32_t>(y) * 668265263u +
             static_cast<std::uint32_t>(seed) * 974634777u;
    n = (n ^ (n >> 13)) * 1274126177u;
    return (n ^ (n >> 16)) / 4294967295.0;
}

inline double smooth(double t) { return t * t * (3 - 2 * t); }

/// Returns smooth noise from 0 to 1, with hills that are one unit wide.
inline double hills(double x, double y, int seed = 0) {
    const double left = std::floor(x), low = std::floor(y), a = smooth(x - left), b = smooth(y - low);
    const int i = static_cast<int>(left), j = static_cast<int>(low);
    const double lower = chance(i, j, seed) * (1 - a) + chance(i + 1, j, seed) * a;
    const double upper = chance(i, j + 1, seed) * (1 - a) + chance(i + 1, j + 1, seed) * a;
    return lower * (1 - b) + upper * b;
}

/// Returns noise in several sizes: hills with smaller ones on them.
inline double cloud(double x, double y, int seed = 0) {
    return hills(x, y, seed) * 0.5 + hills(x * 2.1, y * 2.1, seed + 1) * 0.27 + hills(x * 4.3, y * 4.3, seed + 2) * 0.15 +
           hills(x * 8.7, y * 8.7, seed + 3) * 0.08;
}

/// Returns 0 below `from`, 1 above `to`, and a smooth transition between them.
inline double step(double from, double to, double value) {
    const double t = (value - from) / (to - from);
    return t <= 0 ? 0 : t >= 1 ? 1 : smooth(t);
}

}
