#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Creates the nodes of the layout "ccbi/NAME". `owner` receives the layout's named nodes and timelines, and handles its buttons. `batch`
/// has no effect.
Node* CCBLoadFile(const std::string& name, Node* parent = nullptr, Object* owner = nullptr, bool batch = false);

/// Sets the button's title for all states. The font size is the largest one, up to 26, at which the title fits. `widthShare` and
/// `heightShare` are the fractions of the button's width (without its frame) and height that the title may fill. With `scaleOnly`,
/// multiplies the font size by the smaller fraction instead.
void fitButtonTitle(Button* button, const std::string& title, float widthShare = 0.9f, float heightShare = 0.75f, bool scaleOnly = false);

}
