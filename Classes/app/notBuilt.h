#pragma once

#include <string>

namespace game {

/// Stands where a feature is still missing: shows a floating hint and logs the name once.
void notBuilt(const std::string& name);

}
