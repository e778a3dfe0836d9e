#pragma once

// What the map of the kingdom and the map of all kingdoms do alike.

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;
class HFViewport;
class ITouchDelegate;
class PopupBaseView;

/// Makes the view cover the window, with a viewport over its content.
HFViewport* coverWithMap(PopupBaseView* view, ITouchDelegate* listener, Node* content, Size size);
/// Where the content stands when this point of it is in the middle of the window.
Point centring(const Node* content, Point point);
/// The world below hears every finger that these maps hear; it must hold still.
void freezeWorld(bool isFrozen);

Sprite* placeSprite(Node* parent, const std::string& picture, Point position, int zOrder = 0);
NineSlice* placePlate(Node* parent, const std::string& picture, Point position, Size size);
CCLabelZD* placeLabel(Node* parent, const std::string& text, Point position, float fontSize, Color3 color, float anchorX = 0.5f);
Sprite* placeBackButton(Node* parent);
/// The picture of a kingdom's banner, as it may be shown in the player's country.
std::string loadBanner(const std::string& banner);

}
