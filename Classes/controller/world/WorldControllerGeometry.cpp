#include <array>
#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/scene/world/formation/MarchArmy.h"

// Tiles, distances, and the grounds in the middle of the map.

namespace game {

namespace {
constexpr int middleX = 501, middleY = 1000;
/// From the middle of the black land to its corners.
constexpr int reach = 52;

/// Of a tile on the map, in view points; and of all tiles.
constexpr float tileWidth = 256, tileHeight = 144, wholeHeight = 144144;

/// A diamond, open by a point at each corner, so that a way through a corner meets one side only.
std::vector<Point> outline(Point middle, float tiles) {
    const float x = tiles * tileWidth + 1, y = tiles * tileHeight + 1;
    const Point corners[] = {{-1, y}, {x, -1}, {x, 1}, {-1, -y}, {1, -y}, {-x, 1}, {-x, -1}, {1, y}};
    std::vector<Point> points;
    for (const Point& corner : corners) points.push_back({middle.x + corner.x, middle.y + corner.y});
    return points;
}

struct Tile {
    int x, y;
    bool operator==(const Tile& other) const { return x == other.x && y == other.y; }
    int index() const { return WorldController::getIndexByPoint(Point(static_cast<float>(x), static_cast<float>(y))); }
};

Tile tileOf(int index) {
    const Point point = WorldController::getPointByIndex(static_cast<unsigned>(index));
    return {static_cast<int>(point.x), static_cast<int>(point.y)};
}

Point viewPointOf(int index) {
    const Point tile = WorldController::getPointByIndex(static_cast<unsigned>(index));
    return {tile.x * tileWidth / 2, wholeHeight - tile.y * tileHeight / 2};
}

bool isBlackLand(Tile tile) {
    const int x = std::abs(tile.x - middleX), y = std::abs(tile.y - middleY);
    if (x > reach || y > reach) return false;
    // A square fills most of the diamond; the two lines through the middle reach into its corners.
    if ((x <= 29 && y <= 29) || x == 0 || y == 0) return true;
    const int fromCorner = reach - x;
    return fromCorner > 0 && 1 - static_cast<double>(y) / fromCorner > 0.01;
}

bool cross(Tile from, Tile to, Tile edgeFrom, Tile edgeTo, Tile& at) {
    return WorldController::get2LineCross(from.x, from.y, to.x, to.y, edgeFrom.x, edgeFrom.y, edgeTo.x, edgeTo.y, at.x, at.y);
}

/// Whether a way with both ends outside comes through the black land at all.
bool leadsThrough(Tile from, Tile to) {
    const auto [left, right] = std::minmax(from.x, to.x);
    const auto [low, high] = std::minmax(from.y, to.y);
    if (right < middleX - reach || high < middleY - reach || left > middleX + reach || low > middleY + reach) return false;
    const bool meetsColumn = right >= middleX && left <= middleX, meetsRow = high >= middleY && low <= middleY;
    if (!meetsColumn && !meetsRow) return false;
    Tile at{0, 0};
    cross(from, to, {middleX, 0}, {middleX, middleX - 1}, at);
    if (isBlackLand(at)) return true;
    cross(from, to, {0, middleY}, {middleX - 1, middleY}, at);
    return isBlackLand(at);
}

bool comesFirst(Tile a, Tile b, Tile from, Tile to) {
    if (from.x != to.x) return from.x < to.x ? a.x <= b.x : a.x >= b.x;
    return from.y < to.y ? a.y <= b.y : a.y >= b.y;
}
}

int WorldController::getIndexByPoint(Point tile) {
    if (tile.x <= 0 || tile.y <= 0 || tile.x > mapWidth || tile.y > mapHeight) return 0;
    return static_cast<int>(tile.x) + static_cast<int>(tile.y * mapWidth);
}

Point WorldController::getPointByIndex(unsigned index) {
    if (!isIndex(index)) return {1, 1};
    return {static_cast<float>(index % mapWidth), static_cast<float>(index / mapWidth)};
}

void WorldController::getFourTilePointByCityPos(Point city, Point& a, Point& b, Point& c, Point& d) {
    a = {city.x - 1, city.y};
    b = {city.x, city.y - 1};
    c = {city.x + 1, city.y};
    d = {city.x, city.y + 1};
}

bool WorldController::isInRelicRect(Point tile) {
    return std::abs(tile.y - tile.x - (middleY - middleX)) <= reach && std::abs(tile.x + tile.y - (middleX + middleY)) <= reach;
}

bool WorldController::isInFresherForbidenArea(int index) {
    const std::vector<std::string> parts = CCCommonUtils::splitString(data()->worldConfig.city, "|");
    const std::vector<std::string> sizes = CCCommonUtils::splitString(parts.empty() ? "" : parts[0], ";");
    if (sizes.size() < 2) return true;
    const Tile tile = tileOf(index);
    return std::abs(tile.x - middleX) <= text::toInt(sizes[0]) && std::abs(tile.y - middleY) <= text::toInt(sizes[1]);
}

int WorldController::CheckInBlackLand(int fromIndex, int toIndex, int& enter, int& leave) {
    enter = leave = 0;
    const Tile from = tileOf(fromIndex), to = tileOf(toIndex);
    const bool startsInside = isBlackLand(from), endsInside = isBlackLand(to);
    if (startsInside && endsInside) {
        enter = fromIndex;
        leave = toIndex;
        return 1;
    }
    if (!startsInside && !endsInside && !leadsThrough(from, to)) return 0;

    constexpr Tile left{middleX - reach, middleY}, right{middleX + reach, middleY}, bottom{middleX, middleY - reach},
        top{middleX, middleY + reach};
    constexpr std::array<std::pair<Tile, Tile>, 4> edges{{{left, bottom}, {bottom, right}, {right, top}, {left, top}}};
    std::vector<Tile> found;
    for (const auto& [edgeFrom, edgeTo] : edges) {
        Tile at{0, 0};
        if (found.size() < 2 && cross(from, to, edgeFrom, edgeTo, at) && std::find(found.begin(), found.end(), at) == found.end())
            found.push_back(at);
    }
    if (found.empty()) return 0;
    if (found.size() == 1) {
        enter = startsInside ? fromIndex : found[0].index();
        leave = startsInside ? found[0].index() : toIndex;
        return 1;
    }
    const bool inOrder = comesFirst(found[0], found[1], from, to);
    enter = found[inOrder ? 0 : 1].index();
    leave = found[inOrder ? 1 : 0].index();
    return 1;
}

bool WorldController::get2LineCross(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4, int& x, int& y) {
    constexpr double nearlyParallel = 0.1;
    const auto rounded = [](double value) { return static_cast<int>(std::trunc(value + 0.5)); };
    const double slope = x1 == x2 ? 0 : static_cast<double>(y2 - y1) / (x2 - x1),
                 other = x3 == x4 ? 0 : static_cast<double>(y4 - y3) / (x4 - x3);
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
        y = rounded(y1 + slope * (x - x1));
    }
    const auto isBetween = [](int value, int a, int b) { return value >= std::min(a, b) && value <= std::max(a, b); };
    return isBetween(x, x1, x2) && isBetween(x, x3, x4) && isBetween(y, y1, y2) && isBetween(y, y3, y4);
}

std::vector<Point> WorldController::getCrossPointAtRelicGround(Point from, Point to) {
    const Point middle = viewPointOf(throneIndex);
    std::vector<Point> way = {from, to};
    const auto distance = [from](Point point) { return std::hypot(point.x - from.x, point.y - from.y); };
    for (const Point& crossing : CCCommonUtils::getCrossPoints(outline(middle, reach / 2.0f), from, to))
        way.insert(std::find_if(way.begin(), way.end(), [&](Point point) { return distance(point) > distance(crossing); }), crossing);
    return way;
}

Point WorldController::getCrossPointAtCity(const MarchInfo& march, float size) {
    Point from = viewPointOf(march.sp), target = viewPointOf(march.dp);
    if (march.sType == MarchInfo::Back) std::swap(from, target);
    if (size <= 0) size = march.tType == ThroneSeatTile ? 2 : 1;
    return CCCommonUtils::getCrossPoint(outline(target, size), from, target);
}

int WorldController::getArmyDirectionByInfo(const MarchInfo& march) {
    constexpr int sectors = 8;
    const float angle = CCMathUtils::getAngle(viewPointOf(MarchArmy::getStartIndex(march)), viewPointOf(MarchArmy::getEndIndex(march)));
    return (static_cast<int>(std::lround(angle * sectors / 360)) + sectors) % sectors;
}

double WorldController::getDistance(Point a, Point b, bool, bool, bool) { return std::hypot(a.x - b.x, a.y - b.y); }

double WorldController::getDistance(const WorldCityInfo& a, const WorldCityInfo& b) {
    return getDistance(getPointByIndex(static_cast<unsigned>(a.mainIndex())), getPointByIndex(static_cast<unsigned>(b.mainIndex())),
                       a.parentCityIndex != -1, b.parentCityIndex != -1, b.type == ThroneSeatTile);
}

double WorldController::getDistance(const WorldCityInfo& tile) const {
    return getDistance(getPointByIndex(static_cast<unsigned>(tile.mainIndex())), false, false);
}

}
