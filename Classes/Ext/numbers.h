#pragma once

// Whole numbers from calculations with a server's values, which may be absurd.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace game {

/// A price, an amount or a time that was reckoned from the server's numbers, without its fraction. One that no `int` holds
/// becomes the nearest that it does.
inline int wholeNumber(double number) {
    constexpr double most = std::numeric_limits<int>::max();
    return std::isnan(number) ? 0 : static_cast<int>(std::clamp(number, -most, most));
}

/// The same for what outgrows an `int`, such as power.
inline std::int64_t largeNumber(double number) {
    constexpr double most = 9e18;
    return std::isnan(number) ? 0 : static_cast<std::int64_t>(std::clamp(number, -most, most));
}

// Sums and differences of such numbers.
inline int plus(double first, double second) { return wholeNumber(first + second); }
inline int minus(double first, double second) { return wholeNumber(first - second); }

/// A point in time as the model keeps it. Its clock ends in 2038, as the protocol's does: what comes later never comes.
inline int worldSeconds(double seconds) { return wholeNumber(seconds); }

}
