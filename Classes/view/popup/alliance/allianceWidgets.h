#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Widgets that the screens of members, settings and search share.
namespace allianceWidgets {

/// Adds a single-line text field, centred on the origin of `holder`.
EditBox* addEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize = 24, Color3 color = BLACK);
/// Like `addEditBox`, with light text for a dark background.
EditBox* addDarkEditBox(Node* holder, Size size, const std::string& background, int maxLength, float fontSize = 24);
/// Replaces the children of `holder` with the image. If `side` is not 0, the image is scaled to fit a square of that size.
Sprite* showPicture(Node* holder, const std::string& picture, float side = 0);

/// Opens a dialog with this question. `yes` is called when the player taps "OK".
void confirm(const std::string& question, Callback* yes);
/// For labels that show a player's power: sets the font of the titles if the device's language is English.
void usePowerFont(CCLabelZD* label);

}

}
