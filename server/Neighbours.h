#pragma once

#include <climits>
#include <string>
#include <vector>

#include "ExLiteUser.pb.h"

class DseGetUserInfo;
class ExWorldPoint;

namespace server {

/// The other lords of the map are always the same at the same place, each with a name that nobody else has and a face that fits it.
/// Without a name when nobody has this id. His alliance is known by `alliances::lordWithId`.
ExLiteUser neighbour(const std::string& uid);
/// The id of the lord with this name; "" when there is none.
std::string neighbourNamed(const std::string& name);
/// Ids of the lords whom players hear of, those first who live closest to where they settle.
std::vector<std::string> neighbours(int count = INT_MAX, int kingdom = 1);
/// His profile, with his deeds; it stays empty when nobody has this id.
void fillNeighbour(const std::string& uid, DseGetUserInfo& profile);

/// Whether a lord's city is known by this tile.
bool isNeighbour(int kingdom, int tile);
void fillNeighbourCity(int kingdom, int tile, ExWorldPoint& point);

}
