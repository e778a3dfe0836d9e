#pragma once

#include "Classes/engine.h"

namespace game {

/// Returns the dictionaries in the list; `list` may be null.
std::vector<Dictionary*> rowsOf(const Array* list);
/// Returns the dictionaries in the list under `key`; none if `data` is null or the key is missing.
std::vector<Dictionary*> rowsUnder(const Dictionary* data, const std::string& key);

}
