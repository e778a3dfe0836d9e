#pragma once

#include <algorithm>

namespace game {

/// Returns `part` / `whole`, limited to values from 0 to 1, for progress bars; 0 if `whole` is not above 0.
inline float fractionOf(double part, double whole) { return whole > 0 ? static_cast<float>(std::clamp(part / whole, 0.0, 1.0)) : 0; }

}
