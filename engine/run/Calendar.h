#pragma once

#include <cstdint>
#include <ctime>

namespace engine {

/// Dates of any time, also where the system's own calendar ends in 2038.
namespace calendar {
std::tm utc(std::int64_t seconds);
/// Where the device is; `tm_gmtoff` tells how far that is from UTC.
std::tm local(std::int64_t seconds);
/// When the next day begins in UTC.
constexpr int nextMidnight(int seconds) {
    constexpr int day = 86400;
    return seconds - seconds % day + day;
}
}

}
