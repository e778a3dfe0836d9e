#pragma once

#include <string>
#include <vector>

class DseGetUserInfo;
class DseWorldOpt;

namespace server {

/// The world around the player's city: other lords and fields, always the same at the same place.
const std::vector<std::string>& neighbourNames();
/// Ids of so many lords.
std::vector<std::string> neighbours(int count);
/// Leaves the profile empty when nobody has this id.
void fillNeighbour(const std::string& uid, DseGetUserInfo& profile);
/// What stands in the part of the map around this tile.
void fillTiles(int gridId, DseWorldOpt& view);

}
