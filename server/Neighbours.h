#pragma once

#include <string>
#include <vector>

class DseGetUserInfo;
class ExWorldPoint;

namespace server {

/// The other lords of the map are always the same at the same place. These are their first names.
const std::vector<std::string>& neighbourNames();
/// Whether lords of the map go by this name, with their house or without.
bool isNeighbourName(const std::string& name);
/// Ids of so many lords.
std::vector<std::string> neighbours(int count);
/// Where the lord with this id has his city.
int tileOfNeighbour(const std::string& uid);
/// Leaves the profile empty when nobody has this id.
void fillNeighbour(const std::string& uid, DseGetUserInfo& profile);
/// Whether a lord's city is known by this tile.
bool isNeighbour(int kingdom, int tile);
void fillNeighbourCity(int kingdom, int tile, ExWorldPoint& point);

}
