#pragma once

#include "Classes/engine.h"

namespace game {

/// Functions that several screens about the alliance share.
namespace cooperation {

bool isPlayer(const std::string& uid);
/// Sets the bar's width to `share` (0 to 1) of `fullWidth`. An empty bar is hidden.
void showProgress(Node* bar, float fullWidth, float share);
/// Returns the tile's coordinates, such as "12,345".
std::string coordinatesOf(int tile);
/// Returns this property of the player's embassy at its current level, or "" if the player has no embassy.
std::string embassyValue(const std::string& name);
/// Returns whether the tile is near enough for a march. If not, a dialog says so.
bool checkDistance(int tile);
void showTroopHead(Node* slot, const std::string& armyId, float side);
int troopLevel(const std::string& armyId);

}

}
