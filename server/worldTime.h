#pragma once

// The server's clock, in whole seconds as in the protocol.

#include <atomic>
#include <utility>

#include "engine/run/Clock.h"

namespace server {

constexpr int minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;

/// Seconds by which a client may report the end of a job too early, because its clock differs.
constexpr int earlySeconds = 3;

/// The time that `worldTime` returns while this thread handles something that fell due earlier; 0 for the present time.
inline thread_local int pastMoment = 0;

/// How many seconds the server's clock is ahead of the device's. Not 0 if the device's clock was set back after the realm was saved: the
/// server's time must never go back, or every job would wait for the difference.
inline std::atomic<int> aheadOfDevice = 0;

inline int worldTime() { return pastMoment ? pastMoment : static_cast<int>(engine::clock::seconds()) + aheadOfDevice; }
/// Days since 1970.
inline int worldDay() { return worldTime() / day; }

/// Sets `worldTime` to a past moment until the end of the scope, for what fell due earlier.
class AtTime {
public:
    explicit AtTime(int time) : m_before(std::exchange(pastMoment, time)) {}
    ~AtTime() { pastMoment = m_before; }
    AtTime(const AtTime&) = delete;
    AtTime& operator=(const AtTime&) = delete;

private:
    int m_before;
};

}
