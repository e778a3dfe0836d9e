#pragma once

// Functions that convert calculated numbers to integers. The numbers may come from a server and be of any size.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace game {

/// Removes the fraction of a calculated price, amount or time. Numbers outside the range of `int` are limited to it.
inline int wholeNumber(double number) {
    constexpr double most = std::numeric_limits<int>::max();
    return std::isnan(number) ? 0 : static_cast<int>(std::clamp(number, -most, most));
}

/// Removes the fraction of a calculated number that may exceed an `int`, such as power.
inline std::int64_t largeNumber(double number) {
    constexpr double most = 9e18;
    return std::isnan(number) ? 0 : static_cast<std::int64_t>(std::clamp(number, -most, most));
}

// `plus` returns the sum and `minus` the difference of two numbers, limited to the range of `int`.
inline int plus(double first, double second) { return wholeNumber(first + second); }
inline int minus(double first, double second) { return wholeNumber(first - second); }

/// Converts a time in seconds to the integer that the model stores. Times after the year 2038 do not fit, and become the last possible
/// second.
inline int worldSeconds(double seconds) { return wholeNumber(seconds); }

}
