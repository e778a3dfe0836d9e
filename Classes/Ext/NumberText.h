#pragma once

#include <cstdint>
#include <string>
#include <type_traits>

namespace game {

/// A whole number as text; fractions are rounded.
std::string CC_ITOA(double value);
template <class Whole, class = std::enable_if_t<std::is_integral_v<Whole>>>
std::string CC_ITOA(Whole value) {
    return std::to_string(value);
}
/// With one decimal: "4.0".
std::string CC_ITOA_1(double value);
/// With a letter for thousands, millions and so on: "12.5K".
std::string CC_ITOA_K(std::int64_t value);
/// With thousands separators: "1,234,567".
std::string CC_CMDITOA(std::int64_t value);
/// The same under the name for powers and scores, which outgrow an `int`.
inline std::string CC_CMDITOAL(std::int64_t value) { return CC_CMDITOA(value); }
/// For the red circles on buttons and rows, which have room for three characters: "99+" from 100 on.
std::string badgeText(int count);
/// "01:02:03", above a day "2d 01:02:03".
std::string CC_SECTOA(int seconds);
/// How long ago, in whole days, hours or minutes, but never 0: "5m ago".
std::string agoText(std::int64_t seconds);

}
