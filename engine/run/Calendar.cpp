#include "engine/run/Calendar.h"

#include <algorithm>
#include <boost/date_time/posix_time/conversion.hpp>
#include <limits>

namespace engine::calendar {

namespace {
constexpr std::int64_t endOfYear9999 = 253402300799, day = 86400;

/// Returns the offset of the device's time zone from UTC, in seconds. A 32-bit `time_t` ends in 2038: later times have the same offsets as
/// its last year.
long offsetAt(std::int64_t seconds) {
    constexpr std::int64_t last = std::numeric_limits<std::time_t>::max(), year = 31556952;
    const auto known = static_cast<std::time_t>(seconds > last ? last - year + (seconds - last) % year : seconds);
    std::tm date{};
    localtime_r(&known, &date);
    return date.tm_gmtoff;
}
}

std::tm utc(std::int64_t seconds) {
    const boost::posix_time::ptime beginning({1970, 1, 1});
    return boost::posix_time::to_tm(beginning + boost::posix_time::seconds(std::clamp(seconds, -day, endOfYear9999)));
}

std::tm local(std::int64_t seconds) {
    const std::int64_t known = std::clamp<std::int64_t>(seconds, 0, endOfYear9999);
    const long offset = offsetAt(known);
    std::tm date = utc(known + offset);
    date.tm_gmtoff = offset;
    return date;
}

}
