#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Loads the layout "ccbi/NAME", which may contain the game's own node classes. `owner` receives the layout's members, selectors and
/// timelines. `batch` has no effect.
Node* CCBLoadFile(const std::string& name, Node* parent = nullptr, Object* owner = nullptr, bool batch = false);

/// Sets the title for all states of the button, in the largest font size (at most 26) at which it fits into these fractions of the button's
/// width and height.
void setButtonTitle(Button* button, const std::string& title, float widthShare = 0.9f, float heightShare = 0.75f, bool scaleOnly = false);

}
