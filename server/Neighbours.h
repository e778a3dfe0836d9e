#pragma once

#include <climits>
#include <string>
#include <vector>

#include "ExLiteUser.pb.h"

class DseGetUserInfo;
class ExWorldPoint;

namespace server {

/// Returns the neighbour with this id, without a name if there is none. Neighbours are the map's lords without a player. They are always
/// the same at the same place, each with a unique name and a fitting portrait. For a neighbour's rank in his alliance, use
/// `alliances::lordWithId`.
ExLiteUser neighbour(const std::string& uid);
/// The kingdom in which the neighbour with this id lives.
int kingdomOfNeighbour(const std::string& uid);
/// Returns the id of the neighbour with this name; "" if there is none.
std::string neighbourNamed(const std::string& name);
/// Returns the ids of the neighbours around the place where new players settle, the closest first.
std::vector<std::string> neighbours(int count = INT_MAX, int kingdom = 1);
/// Fills in a neighbour's profile, with his battle statistics; it stays empty if no neighbour has this id.
void fillNeighbour(const std::string& uid, DseGetUserInfo& profile);

/// Whether this is the main tile (`gridID`) of a neighbour's city. Also true for a few tiles beside the thrones, where `Land` places none.
bool isNeighbour(int kingdom, int tile);
void fillNeighbourCity(int kingdom, int tile, ExWorldPoint& point);

}
