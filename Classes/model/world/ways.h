#pragma once

#include <vector>

#include "engine/base/Geometry.h"

// The tiles of the map and the ways between them. The game and the local server both use these functions.

namespace game::ways {

constexpr int mapWidth = 1001, mapHeight = 2001;
constexpr engine::Point middle{501, 1000};
/// From the middle of the black land, also called the relic area, to its corners, in tiles.
constexpr int blackLandReach = 52;

constexpr bool isIndex(unsigned index) { return index >= 1 && index <= mapWidth * mapHeight; }
/// 0 for points off the map.
int indexOf(engine::Point tile);
/// (1, 1) if there is no such tile.
engine::Point pointOf(unsigned index);
double distance(engine::Point from, engine::Point to);

bool isInBlackLand(engine::Point tile);
/// Returns whether the way between two tiles leads through the black land, and the tiles where it enters and leaves it.
bool crossBlackLand(int from, int to, int& enter, int& leave);
/// Calculates where two lines cross, and returns whether both segments reach that point.
bool crossLines(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4, int& x, int& y);

/// A straight part of a march's way, on one kind of ground.
struct Line {
    double tiles;
    bool isInBlackLand;
};
std::vector<Line> linesOf(int from, int to);

}
