#pragma once

#include <string>

namespace game {

/// Stands where a feature is still missing: logs the name once, and shows a floating hint when the player has touched it.
void notBuilt(const std::string& name);

}
