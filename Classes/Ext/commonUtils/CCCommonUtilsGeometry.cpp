/*
 * Finds where the line segment from `a` to `b` crosses other segments, which are given as
 * consecutive pairs of points. A last point without a partner is ignored.
 */
#include "Classes/Ext/CCCommonUtils.h"

namespace game {

namespace {
float cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }
}

std::vector<Point> CCCommonUtils::getCrossPoints(const std::vector<Point>& segments, Point a, Point b) {
    std::vector<Point> found;
    for (std::size_t i = 0; i + 1 < segments.size(); i += 2) {
        const Point from = segments[i], to = segments[i + 1];
        const float sideOfA = cross(from - a, to - a), sideOfB = cross(from - b, to - b);
        // The signs differ only if `a` and `b` lie on opposite sides. Mere touching gives 0 and
        // does not count. This also keeps the divisor below from being 0.
        if (sideOfA * sideOfB >= 0) continue;
        const float part = cross(a - from, b - from);
        if (part * (part + sideOfA - sideOfB) >= 0) continue;
        // For (0,0)-(2,2) with a = (0,2) and b = (2,0), this is -4 / (-4 - 4) = 0.5, so the
        // crossing is (1,1).
        const float share = part / (sideOfB - sideOfA);
        found.push_back({from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share});
    }
    return found;
}

Point CCCommonUtils::getCrossPoint(const std::vector<Point>& segments, Point a, Point b) {
    const std::vector<Point> found = getCrossPoints(segments, a, b);
    return found.empty() ? Point(-1, -1) : found.front();
}

}
