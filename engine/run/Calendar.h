#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

/// Converts times to dates, also after 2038 on systems with 32-bit times.
namespace calendar {
std::tm utc(std::int64_t seconds);
/// Returns the date in the device's time zone; `tm_gmtoff` is its offset from UTC in seconds.
std::tm local(std::int64_t seconds);
/// Returns the time at which the next day begins in UTC.
constexpr int nextMidnight(int seconds) {
    constexpr int day = 86400;
    return seconds - seconds % day + day;
}
}

}
