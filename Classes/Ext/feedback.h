#pragma once

// Functions that show a hint to the player or play a sound, and check texts that the player has typed.

#include <string>

namespace game {

/// Shows a short hint without icon or title. It closes by itself.
void showHint(const std::string& text);
/// Shows the text with this id as such a hint.
void flyHintById(const std::string& textId);
void playSound(const std::string& name);
/// Plays the sound of a tapped button. Call this for nodes that react to taps but are not buttons.
void playTapSound();
/// Returns true if the text is empty or contains only spaces and line breaks.
bool isBlank(const std::string& text);
/// If the message contains only spaces and line breaks, shows a hint and returns true.
bool warnIfBlank(const std::string& text);
/// If the message has more than this number of characters, shows a hint and returns true.
bool warnIfTooLong(const std::string& text, int mostCharacters);

}
