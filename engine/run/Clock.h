#pragma once

#include <cstdint>

namespace engine {

/// The one source of time for engine and game, so that tests can set it and let it run frame by frame.
namespace clock {
/// Milliseconds since 1970.
std::int64_t milliseconds();
/// Seconds since 1970.
std::int64_t seconds();
/// Seconds since 1970 with fractions.
double now();
/// Freezes the clock at this time; from now on only `advance` moves it.
void freeze(std::int64_t milliseconds);
void advance(double seconds);
/// Back to the system's time.
void unfreeze();
}

}
