#pragma once

// The shortest answers to a tap.

#include <string>

namespace game {

/// The text with this id flies in, without icon or title.
void flyHintById(const std::string& textId);
/// The sound of a button, for what is tapped and is none.
void playTapSound();
/// Whether nothing would be seen of it.
bool isBlank(const std::string& text);
/// Whether there is nothing to send, which the player is told.
bool isBlankMessage(const std::string& text);

}
