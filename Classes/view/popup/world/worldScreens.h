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

/// What the screens over the world map do alike.
namespace worldScreens {

PlayerInfo& player();

/// Swallowing or not, until `unlisten`.
void listen(TouchDelegate* delegate, int priority, bool swallows);
void unlisten(TouchDelegate* delegate);
/// The dictionaries of a list, which may be missing.
std::vector<Dictionary*> rowsOf(const Array* list);
/// From 1.
int tierOf(const std::string& armyId);

/// A hostile act ends the player's shield, so he is asked first while he has one. True when he is being asked.
bool askIfShielded(std::function<void()> act);
/// On the map's own level for dialogs; nothing without a map.
void showOnMap(Node* dialog);
void openScout(int tile);
void openProfile(const std::string& uid);
/// How the player's own soldiers get on there. False when none do.
bool takeOwnGathering(WorldCityInfo& tile);
/// Calls home the player's soldiers who stand on the tile. False when there are none.
bool recallFrom(int tile);

}

}
