#pragma once

// Functions for texts that are stored on the device.

#include <string>

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"

namespace game {

/// Returns the text that is stored under this key, or "" if there is none.
inline std::string storedText(const std::string& key) { return defaults()->getStringForKey(key); }
/// Stores a text under this key. The text is written to the disk later.
inline void storeText(const std::string& key, const std::string& text) { defaults()->setStringForKey(key, text); }

}
