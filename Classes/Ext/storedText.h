#pragma once

// Texts that the device keeps between starts.

#include <string>

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"

namespace game {

/// "" when there is none.
inline std::string storedText(const std::string& key) { return defaults()->getStringForKey(key); }
/// Without a flush.
inline void storeText(const std::string& key, const std::string& text) { defaults()->setStringForKey(key, text); }

}
