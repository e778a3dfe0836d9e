#pragma once

// Short feedback to the player.

#include <string>

namespace game {

/// Shows the text with this id as a short hint, without icon or title.
void flyHintById(const std::string& textId);
/// Plays the sound of a button. For areas that react to taps but are not buttons.
void playTapSound();
/// Returns true if the text contains only spaces and line breaks.
bool isBlank(const std::string& text);
/// Returns true if the message is blank, and shows a hint to the player in that case.
bool isBlankMessage(const std::string& text);

}
