#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCMathUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/world/ways.h"
#include "Classes/scene/world/formation/MarchArmy.h"

// Tile positions, distances, and the areas in the middle of the map.

namespace game {

namespace {
/// The size of one tile and the height of the whole map, in coordinates of the map view.
constexpr float tileWidth = 256, tileHeight = 144, wholeHeight = 144144;

/// Returns the four sides of a diamond, each as a start and an end point. Neighbouring sides overlap a little, so a path through a corner
/// crosses both of them.
std::vector<Point> outline(Point middle, float tiles) {
    const float x = tiles * tileWidth + 1, y = tiles * tileHeight + 1;
    const Point corners[] = {{-1, y}, {x, -1}, {x, 1}, {-1, -y}, {1, -y}, {-x, 1}, {-x, -1}, {1, y}};
    std::vector<Point> points;
    for (const Point& corner : corners) points.push_back({middle.x + corner.x, middle.y + corner.y});
    return points;
}

Point viewPointOf(int index) {
    const Point tile = WorldController::getPointByIndex(static_cast<unsigned>(index));
    return {tile.x * tileWidth / 2, wholeHeight - tile.y * tileHeight / 2};
}
}

int WorldController::getIndexByPoint(Point tile) { return ways::indexOf(tile); }
Point WorldController::getPointByIndex(unsigned index) { return ways::pointOf(index); }

void WorldController::getFourTilePointByCityPos(Point city, Point& a, Point& b, Point& c, Point& d) {
    a = {city.x - 1, city.y};
    b = {city.x, city.y - 1};
    c = {city.x + 1, city.y};
    d = {city.x, city.y + 1};
}

bool WorldController::isInRelicRect(Point tile) { return ways::isInBlackLand(tile); }

bool WorldController::isInFresherForbidenArea(int index) {
    const std::vector<std::string> parts = CCCommonUtils::splitString(data()->worldConfig.city, "|");
    const std::vector<std::string> sizes = CCCommonUtils::splitString(parts.empty() ? "" : parts[0], ";");
    if (sizes.size() < 2) return true;
    const Point away = getPointByIndex(static_cast<unsigned>(index)) - ways::middle;
    return std::abs(away.x) <= text::toInt(sizes[0]) && std::abs(away.y) <= text::toInt(sizes[1]);
}

int WorldController::CheckInBlackLand(int from, int to, int& enter, int& leave) { return ways::crossBlackLand(from, to, enter, leave); }

bool WorldController::get2LineCross(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4, int& x, int& y) {
    return ways::crossLines(x1, y1, x2, y2, x3, y3, x4, y4, x, y);
}

std::vector<Point> WorldController::getCrossPointAtRelicGround(Point from, Point to) {
    const Point middle = viewPointOf(throneIndex);
    std::vector<Point> way = {from, to};
    for (const Point& crossing : CCCommonUtils::getCrossPoints(outline(middle, ways::blackLandReach / 2.0f), from, to)) {
        // A route through a corner crosses two sides at the same place, and a route can start or end on a side. The server sends no time
        // for a section without length.
        constexpr float samePlace = 4;
        if (std::any_of(way.begin(), way.end(), [&](Point point) { return point.distance(crossing) < samePlace; })) continue;
        way.insert(std::find_if(way.begin(), way.end(), [&](Point point) { return point.distance(from) > crossing.distance(from); }),
                   crossing);
    }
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

double WorldController::getDistance(Point a, Point b, bool, bool, bool) { return ways::distance(a, b); }

double WorldController::getDistance(const WorldCityInfo& a, const WorldCityInfo& b) {
    return getDistance(getPointByIndex(static_cast<unsigned>(a.mainIndex())), getPointByIndex(static_cast<unsigned>(b.mainIndex())),
                       a.parentCityIndex != -1, b.parentCityIndex != -1, b.type == ThroneSeatTile);
}

double WorldController::getDistance(const WorldCityInfo& tile) const {
    return getDistance(getPointByIndex(static_cast<unsigned>(tile.mainIndex())), false, false);
}

}
