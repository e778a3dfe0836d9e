#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Widgets that the screens of members, settings and search share.
namespace allianceWidgets {

/// Adds a single-line text field, centred on the holder's origin.
EditBox* addEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize = 24, Color3 color = BLACK);
/// Like `addEditBox`, with light text for a dark background.
EditBox* addDarkEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize = 24);
/// Replaces the holder's children with the image. With `side`, the image is scaled to fit a square of that size.
Sprite* showPicture(Node* holder, const std::string& picture, float side = 0);

/// Asks for confirmation with the button "OK".
void confirm(const std::string& question, Callback* yes);
/// Gives a label that shows power the font of the titles, in English only.
void usePowerFont(CCLabelZD* label);
void hint(const std::string& text);

}

}
