#pragma once

#include <functional>
#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;
class FunBuildInfo;
class PopupBaseView;

// Helper functions for screens about buildings, soldiers and traps.

/// Returns the text "Level 5" or similar, with a marker if the level is the maximum.
std::string levelTitle(const FunBuildInfo& building);
/// Calls `write` to set the page's title bar, now and after upgrades of buildings. To be called in `onEnter`.
void keepTitle(PopupBaseView* view, std::function<void()> write);
/// Shows the building's name and level in the title bar.
void showBuildingTitle(PopupBaseView* view, int buildingId);
/// Replaces the node's content by the image, centred, and scaled down if it is too large.
Sprite* showPictureIn(Node* slot, const std::string& picture, float side);
/// Shows the number of traps on the wall, and the maximum.
void showTrapCount(CCLabelZD* count, CCLabelZD* room);
/// Returns a question about dismissing soldiers or traps: their type and number, and below them the text with this id.
std::string dismissalQuestion(const std::string& kind, int count, const char* textId);
/// Adds the fire effect of a trap's image.
void addTrapFire(Node* parent, Point position);

}
