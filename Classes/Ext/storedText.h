#pragma once

// Texts that the device keeps between starts.

#include <string>

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"

namespace game {

/// Returns "" if no text is stored under this key.
inline std::string storedText(const std::string& key) { return defaults()->getStringForKey(key); }
/// Sets the text, but does not write it to the disk yet.
inline void storeText(const std::string& key, const std::string& text) { defaults()->setStringForKey(key, text); }

}
