#pragma once

#include <cstdint>
#include <string>
#include <type_traits>

namespace game {

/// Returns a number as text, rounded to an integer.
std::string CC_ITOA(double value);
template <class Whole, class = std::enable_if_t<std::is_integral_v<Whole>>>
std::string CC_ITOA(Whole value) {
    return std::to_string(value);
}
/// Returns a number with one decimal: "4.0".
std::string CC_ITOA_1(double value);
/// Returns a number with a letter for thousands, millions and so on: "12.5K".
std::string CC_ITOA_K(std::int64_t value);
/// Returns a number with thousands separators: "1,234,567".
std::string CC_CMDITOA(std::int64_t value);
inline std::string CC_CMDITOAL(std::int64_t value) { return CC_CMDITOA(value); }
/// Returns a count as the text of a red badge, which has room for three characters: "99+" for counts above 99, otherwise the count itself.
std::string badgeText(int count);
/// Returns a duration as text such as "01:02:03", or "2d 01:02:03" for more than one day.
std::string CC_SECTOA(int seconds);
/// Returns how long ago something happened, in whole days, hours or minutes, but never 0: "5m ago".
std::string agoText(std::int64_t seconds);

}
