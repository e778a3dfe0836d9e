#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// Loads "ccbi/NAME" with the game's own elements known. The owner gets members, selectors and timelines.
/// The batch flag changes nothing: the renderer joins pictures by itself.
Node* CCBLoadFile(const std::string& name, Node* parent = nullptr, Object* owner = nullptr, bool batch = false);

/// The title of all states, as large as fits into these shares of the button, and never above 26.
void setButtonTitle(Button* button, const std::string& title, float widthShare = 0.9f, float heightShare = 0.75f, bool scaleOnly = false);

}
