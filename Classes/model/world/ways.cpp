/*
 * Converts between tile indices and points, and splits the straight route between two tiles into
 * sections inside and outside the black land. linesOf asks crossBlackLand for the tiles where the
 * route enters and leaves, and crossBlackLand gets them by intersecting the route with the
 * diamond's edges through crossLines. For a route from (401, 1000) to (601, 1000), these tiles are
 * (449, 1000) and (553, 1000), so the sections are 48, 104 and 48 tiles long. The functions keep
 * no state.
 */
#include "Classes/model/world/ways.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {

using engine::Point;

namespace {
constexpr int middleX = static_cast<int>(ways::middle.x), middleY = static_cast<int>(ways::middle.y), reach = ways::blackLandReach;

struct Tile {
    int x, y;
    bool operator==(const Tile& other) const { return x == other.x && y == other.y; }
    int index() const { return ways::indexOf({static_cast<float>(x), static_cast<float>(y)}); }
};

Tile tileOf(int index) {
    const Point point = ways::pointOf(static_cast<unsigned>(index));
    return {static_cast<int>(point.x), static_cast<int>(point.y)};
}

bool isBlackLand(Tile tile) {
    const int x = std::abs(tile.x - middleX), y = std::abs(tile.y - middleY);
    if (x > reach || y > reach) return false;
    // The black land is a diamond, and a square in its middle whose corners extend beyond the diamond. The formula below would exclude the
    // diamond's own corners, so the two axes are included here.
    if ((x <= 29 && y <= 29) || x == 0 || y == 0) return true;
    // With x = 12, fromCorner is 40: y = 39 gives 0.025 and is inside, while y = 40 gives 0 and is
    // outside. So the slanted edges themselves do not count as black land here, unlike in
    // isInBlackLand.
    const int fromCorner = reach - x;
    return fromCorner > 0 && 1 - static_cast<double>(y) / fromCorner > 0.01;
}

bool cross(Tile from, Tile to, Tile edgeFrom, Tile edgeTo, Tile& at) {
    return ways::crossLines(from.x, from.y, to.x, to.y, edgeFrom.x, edgeFrom.y, edgeTo.x, edgeTo.y, at.x, at.y);
}

/// Returns whether a route between two tiles outside the black land crosses the black land.
bool leadsThrough(Tile from, Tile to) {
    const auto [left, right] = std::minmax(from.x, to.x);
    const auto [low, high] = std::minmax(from.y, to.y);
    if (right < middleX - reach || high < middleY - reach || left > middleX + reach || low > middleY + reach) return false;
    const bool meetsColumn = right >= middleX && left <= middleX, meetsRow = high >= middleY && low <= middleY;
    if (!meetsColumn && !meetsRow) return false;
    Tile at{0, 0};
    // Only the point matters here, not the result: crossLines fills it even if the lines meet
    // beyond the ends of the segments, so this segment can end far from the black land. Parallel
    // lines leave (0, 0), which is not black land.
    cross(from, to, {middleX, 0}, {middleX, middleX - 1}, at);
    if (isBlackLand(at)) return true;
    cross(from, to, {0, middleY}, {middleX - 1, middleY}, at);
    return isBlackLand(at);
}

// Returns whether the route reaches `a` no later than `b`. The columns decide, except on a
// vertical route, where they are all equal and the rows must decide.
bool comesFirst(Tile a, Tile b, Tile from, Tile to) {
    if (from.x != to.x) return from.x < to.x ? a.x <= b.x : a.x >= b.x;
    return from.y < to.y ? a.y <= b.y : a.y >= b.y;
}
}

int ways::indexOf(Point tile) {
    if (tile.x <= 0 || tile.y <= 0 || tile.x > mapWidth || tile.y > mapHeight) return 0;
    // The product is a float, but stays exact for whole rows: at most 2001 * 1001 = 2003001, below
    // the 2^24 up to which a float holds every whole number.
    return static_cast<int>(tile.x) + static_cast<int>(tile.y * mapWidth);
}

Point ways::pointOf(unsigned index) {
    if (!isIndex(index)) return {1, 1};
    // The throne's index 1001501 gives column 1001501 % 1001 = 501 and row 1001501 / 1001 = 1000.
    return {static_cast<float>(index % mapWidth), static_cast<float>(index / mapWidth)};
}

double ways::distance(Point from, Point to) { return std::hypot(from.x - to.x, from.y - to.y); }

// The anchor itself is not in the list. For the anchor 20030, which is (10, 20), the tiles are
// (10, 21), (9, 20), (10, 19) and (11, 20).
std::vector<int> ways::tilesOfCity(int anchor) { return {frontTileOf(anchor), anchor - 1, anchor - mapWidth, anchor + 1}; }

bool ways::isInBlackLand(Point tile) {
    return std::abs(tile.y - tile.x - (middleY - middleX)) <= reach && std::abs(tile.x + tile.y - (middleX + middleY)) <= reach;
}

bool ways::crossBlackLand(int fromIndex, int toIndex, int& enter, int& leave) {
    enter = leave = 0;
    const Tile from = tileOf(fromIndex), to = tileOf(toIndex);
    const bool startsInside = isBlackLand(from), endsInside = isBlackLand(to);
    if (startsInside && endsInside) {
        enter = fromIndex;
        leave = toIndex;
        return true;
    }
    if (!startsInside && !endsInside && !leadsThrough(from, to)) return false;

    constexpr Tile left{middleX - reach, middleY}, right{middleX + reach, middleY}, bottom{middleX, middleY - reach},
        top{middleX, middleY + reach};
    constexpr std::array<std::pair<Tile, Tile>, 4> edges{{{left, bottom}, {bottom, right}, {right, top}, {left, top}}};
    std::vector<Tile> found;
    for (const auto& [edgeFrom, edgeTo] : edges) {
        Tile at{0, 0};
        // A route through a corner meets two edges in the same tile. Without the search for
        // duplicates, this tile would fill both places and hide the real second crossing.
        if (found.size() < 2 && cross(from, to, edgeFrom, edgeTo, at) && std::find(found.begin(), found.end(), at) == found.end())
            found.push_back(at);
    }
    if (found.empty()) return false;
    if (found.size() == 1) {
        enter = startsInside ? fromIndex : found[0].index();
        leave = startsInside ? found[0].index() : toIndex;
        return true;
    }
    // The edges are tested in a fixed order, not in the route's direction. From (601, 1000) to
    // (401, 1000), (449, 1000) is found first although the route enters at (553, 1000), so the two
    // must be swapped.
    const bool inOrder = comesFirst(found[0], found[1], from, to);
    enter = found[inOrder ? 0 : 1].index();
    leave = found[inOrder ? 1 : 0].index();
    return true;
}

bool ways::crossLines(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4, int& x, int& y) {
    constexpr double nearlyParallel = 0.1;
    const auto rounded = [](double value) { return static_cast<int>(std::trunc(value + 0.5)); };
    const double slope = x1 == x2 ? 0 : static_cast<double>(y2 - y1) / (x2 - x1),
                 other = x3 == x4 ? 0 : static_cast<double>(y4 - y3) / (x4 - x3);
    // Parallel lines return early with this (0, 0), and leadsThrough relies on it. In the other
    // cases, x and y hold the intersection even if the function returns false.
    x = y = 0;
    if (x1 == x2) {
        if (x3 == x4) return false;
        x = x1;
        y = rounded(y3 + other * (x1 - x3));
    } else if (x3 == x4) {
        x = x3;
        y = rounded(y1 + slope * (x3 - x1));
    } else {
        if (std::abs(slope - other) < nearlyParallel) return false;
        x = rounded((y3 - other * x3 - y1 + slope * x1) / (slope - other));
        // Uses the column that is already rounded, so that the row is the one the first line has
        // in that very column.
        y = rounded(y1 + slope * (x - x1));
    }
    const auto isBetween = [](int value, int a, int b) { return value >= std::min(a, b) && value <= std::max(a, b); };
    return isBetween(x, x1, x2) && isBetween(x, x3, x4) && isBetween(y, y1, y2) && isBetween(y, y3, y4);
}

std::vector<ways::Line> ways::linesOf(int from, int to) {
    std::vector<int> tiles = {from, to};
    int enter = 0, leave = 0;
    if (crossBlackLand(from, to, enter, leave)) tiles = {from, enter, leave, to};
    // If the route starts or ends in the black land, `enter` equals `from` or `leave` equals `to`,
    // which would make a section of length 0. If `from` equals `to`, one tile remains and the
    // result is empty.
    tiles.erase(std::unique(tiles.begin(), tiles.end()), tiles.end());
    std::vector<Line> lines;
    for (std::size_t i = 1; i < tiles.size(); ++i) {
        const Point start = pointOf(static_cast<unsigned>(tiles[i - 1])), end = pointOf(static_cast<unsigned>(tiles[i]));
        // The middle of the section decides, because `enter` and `leave` lie on the border, which
        // isInBlackLand includes. Testing an end would count the sections outside as black land
        // too.
        lines.push_back({distance(start, end), isInBlackLand((start + end) * 0.5f)});
    }
    return lines;
}

}
