#pragma once

#include "Classes/engine.h"

namespace game {

/// The dictionaries in the array under a key; none when it is missing.
std::vector<Dictionary*> rowsUnder(const Dictionary* data, const std::string& key);

}
