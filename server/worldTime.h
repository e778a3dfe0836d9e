#pragma once

// The server's clock, in the whole seconds that the wire tells.

#include "engine/run/Clock.h"

namespace server {

constexpr int minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;

inline int worldTime() { return static_cast<int>(engine::clock::seconds()); }
/// Days since 1970.
inline int worldDay() { return worldTime() / day; }

}
