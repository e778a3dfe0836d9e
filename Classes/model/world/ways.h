#pragma once

#include <vector>

#include "engine/base/Geometry.h"

// The tiles of the map and the routes between them. The game and the local server both use these functions.

namespace game::ways {

constexpr int mapWidth = 1001, mapHeight = 2001;
constexpr engine::Point middle{501, 1000};
/// Distance from the middle of the black land to its corners, in coordinates. Two coordinates make a tile's width.
constexpr int blackLandReach = 52;

/// The tile of the throne.
constexpr int throneIndex = 501 + 1000 * mapWidth;

constexpr bool isIndex(unsigned index) { return index >= 1 && index <= mapWidth * mapHeight; }
/// Returns whether the map has a tile with this index. The last column and the last row of the map are only scenery: the indices of their
/// tiles belong to other tiles, or to none.
constexpr bool isTile(int index) { return index % mapWidth > 0 && index / mapWidth > 0 && index / mapWidth < mapHeight; }
/// Returns the index of a tile; 0 for points outside the map.
int indexOf(engine::Point tile);
/// Returns the tile with this index; (1, 1) if the index is invalid.
engine::Point pointOf(unsigned index);
double distance(engine::Point from, engine::Point to);

/// Returns the front tile of a city or the throne, whose index is `anchor`. On the map, the front tile's record holds the data, and its
/// node the labels.
constexpr int frontTileOf(int anchor) { return anchor + mapWidth; }
/// Returns the four tiles around a city's index, which the city covers, in the order of their images: front, left, back, right.
std::vector<int> tilesOfCity(int anchor);

bool isInBlackLand(engine::Point tile);
/// Returns whether a part of the straight line between two tiles is in the black land. If so, `enter` and `leave` are the ends of this
/// part.
bool crossBlackLand(int from, int to, int& enter, int& leave);
/// Calculates the intersection of two lines, and returns whether it is on both segments.
bool crossLines(int x1, int y1, int x2, int y2, int x3, int y3, int x4, int y4, int& x, int& y);

/// A straight section of a march's route, entirely inside or outside the black land.
struct Line {
    double tiles;
    bool isInBlackLand;
};
std::vector<Line> linesOf(int from, int to);

}
