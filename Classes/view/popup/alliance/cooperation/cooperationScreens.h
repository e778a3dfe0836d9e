#pragma once

#include "Classes/engine.h"

namespace game {

/// What the screens of help, supplies, wars and research do alike.
namespace cooperation {

bool isPlayer(const std::string& uid);
/// A bar that grows from its left end, and hides while it is empty.
void showProgress(Node* bar, float fullWidth, float share);
/// "12,345".
std::string coordinatesOf(int tile);
/// So many characters and "...", when the text has more bytes than one beyond that.
std::string shortened(const std::string& text, int characters);
/// The value of the present level of the player's embassy; "" without one.
std::string embassyValue(const std::string& name);
/// Tells the player when the tile is too far for a march.
bool checkDistance(int tile);
void showTroopHead(Node* slot, const std::string& armyId, float side);
int troopLevel(const std::string& armyId);

}

}
