#pragma once

#include <cstdint>

namespace engine {

/// The device's time. Ignores changes to the device's clock while the game runs. Tests can stop the clock and advance it frame by frame.
namespace clock {
/// Returns the milliseconds since 1970.
std::int64_t milliseconds();
/// Returns the whole seconds since 1970.
std::int64_t seconds();
/// Returns the seconds since 1970, with fractions.
double now();
/// Freezes the clock at this time; from now on only `advance` moves it.
void freeze(std::int64_t milliseconds);
void advance(double seconds);
/// Lets the clock show the device's time again.
void unfreeze();
}

}
