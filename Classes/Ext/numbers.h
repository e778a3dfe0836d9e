#pragma once

// Conversion of calculated numbers to integers. The numbers may come from a server and exceed any range.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace game {

/// Returns a calculated price, amount or time without its fraction. Numbers outside the range of `int` become its lowest or highest value.
inline int wholeNumber(double number) {
    constexpr double most = std::numeric_limits<int>::max();
    return std::isnan(number) ? 0 : static_cast<int>(std::clamp(number, -most, most));
}

/// Like `wholeNumber`, for values that may exceed an `int`, such as power.
inline std::int64_t largeNumber(double number) {
    constexpr double most = 9e18;
    return std::isnan(number) ? 0 : static_cast<std::int64_t>(std::clamp(number, -most, most));
}

// Sum and difference of two numbers, limited to the range of `int`.
inline int plus(double first, double second) { return wholeNumber(first + second); }
inline int minus(double first, double second) { return wholeNumber(first - second); }

/// Returns a point in time as the model stores it. The model's clock ends in 2038, as does the protocol's, so later times become the last
/// possible second.
inline int worldSeconds(double seconds) { return wholeNumber(seconds); }

}
