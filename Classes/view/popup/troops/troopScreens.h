#pragma once

#include <functional>
#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class PopupBaseView;

// What the screens of barracks, wall and hospital do alike.

/// "Level 5", with a mark on the highest level that there is.
std::string levelTitle(const FunBuildInfo& building);
/// Writes a page's title bar now, and again whenever a building may have a new level. For `onEnter`.
void keepTitle(PopupBaseView* view, std::function<void()> write);
/// The building's name and level in the title bar.
void showBuildingTitle(PopupBaseView* view, int buildingId);
/// The picture in the middle of the node, in place of what it held; a larger one is made to fit.
Sprite* showPictureIn(Node* slot, const std::string& picture, float side);
/// The traps on the wall against its room.
void showTrapCount(CCLabelZD* count, CCLabelZD* room);
/// The question with this text id, below the kind and the number of those who are to go.
std::string dismissalQuestion(const std::string& kind, int count, const char* textId);
/// The fire under a trap's picture.
void addTrapFire(Node* parent, Point position);

}
