#pragma once

#include "Classes/engine.h"

namespace game {

/// Returns the dictionaries in the list. Returns none if `list` is null.
std::vector<Dictionary*> rowsOf(const Array* list);
/// Returns the dictionaries in the list that `data` contains under `key`. Returns none if `data` is null or the key is missing.
std::vector<Dictionary*> rowsUnder(const Dictionary* data, const std::string& key);

}
