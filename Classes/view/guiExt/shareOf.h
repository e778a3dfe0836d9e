#pragma once

#include <algorithm>

namespace game {

/// How full a bar is, from 0 to 1; 0 when there is no whole.
inline float shareOf(double part, double whole) { return whole > 0 ? static_cast<float>(std::clamp(part / whole, 0.0, 1.0)) : 0; }

}
