#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/controller/PopupViewController.h"
#include "Classes/engine.h"

namespace game {

class PlayerInfo;
class PopupViewController;
struct WorldCityInfo;

/// Functions shared by the screens of the world map.
namespace worldScreens {

PlayerInfo& player();

/// Registers the delegate for touches until `unlisten` is called. With `swallows`, it can consume touches.
void listen(TouchDelegate* delegate, int priority, bool swallows);
void unlisten(TouchDelegate* delegate);
/// Returns the tier of a soldier type, from 1.
int tierOf(const std::string& armyId);

/// Runs `act`, which is hostile and may end the player's shield. If the player has a shield, asks for confirmation first. Returns whether
/// it asks.
bool askIfShielded(std::function<void()> act);
/// Shows the dialog in the map's layer for dialogs; does nothing if the map is closed.
void showOnMap(Node* dialog);
void openScout(int tile);
void openLordPage(const std::string& uid);
/// Updates `tile.gathering` from the player's march on the tile; returns false if there is none.
bool takeOwnGathering(WorldCityInfo& tile);
/// Recalls the player's soldiers from the tile; returns false if there are none.
bool recallFrom(int tile);

}

}
