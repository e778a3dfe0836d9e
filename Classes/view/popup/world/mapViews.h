#pragma once

// Functions for the minimap and the map of all kingdoms, and for placing images and labels in any view.

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;
class HFViewport;
class ITouchDelegate;
class PopupBaseView;

/// Makes the view fill the window, and returns a new viewport that scrolls `content`.
HFViewport* coverWithMap(PopupBaseView* view, ITouchDelegate* listener, Node* content, Size size);
/// Returns the position at which `content` shows this point in the middle of the window.
Point centring(const Node* content, Point point);
/// Stops or resumes scrolling of the world map. A map that covers the world map must stop it, because the world map still receives touches.
void freezeWorld(bool isFrozen);

Sprite* placeSprite(Node* parent, const std::string& picture, Point position, int zOrder = 0);
NineSlice* placePlate(Node* parent, const std::string& picture, Point position, Size size);
CCLabelZD* placeLabel(Node* parent, const std::string& text, Point position, float fontSize, Color3 color, float anchorX = 0.5f);
Sprite* placeBackButton(Node* parent);
/// Loads the images of the kingdoms' banners, and returns the image name for this banner. For players from China, "CN" can replace "TW".
std::string loadBanner(const std::string& banner);

}
