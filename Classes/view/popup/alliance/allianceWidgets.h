#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// The pieces that the screens of members, settings and search put together in the same way.
namespace allianceWidgets {

/// For one line of text, around the holder's origin.
EditBox* addEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize = 24, Color3 color = BLACK);
/// The same on a dark picture.
EditBox* addDarkEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize = 24);
/// In place of the holder's children; with a side, fitted into it.
Sprite* showPicture(Node* holder, const std::string& picture, float side = 0);

/// A question with the button "OK".
void confirm(const std::string& question, Callback* yes);
/// English players see a power in the figures of the titles.
void usePowerFont(CCLabelZD* label);
void hint(const std::string& text);

}

}
