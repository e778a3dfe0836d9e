#include "engine/run/Clock.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

namespace engine::clock {

namespace {
std::atomic<bool> s_isFrozen{false};
std::atomic<std::int64_t> s_frozenAt{0};  // time at which the clock was frozen, in milliseconds since 1970
// Seconds by which `advance` has moved the frozen clock. The sum is not rounded, so that 48 steps of 1/48 s are one second.
std::atomic<double> s_advanced{0};

/// Returns the microseconds since the device was started, including sleep. The user cannot change this time.
std::int64_t sinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec * 1000000LL + time.tv_nsec / 1000;
}

std::int64_t microseconds() {
    if (s_isFrozen) return s_frozenAt * 1000 + std::llround(s_advanced * 1e6);
    // Read the device's clock only once, so that changing it later does not shift any countdown.
    static const std::int64_t boot = [] {
        const auto now = std::chrono::system_clock::now().time_since_epoch();
        return std::chrono::duration_cast<std::chrono::microseconds>(now).count() - sinceBoot();
    }();
    return boot + sinceBoot();
}
}

std::int64_t milliseconds() { return microseconds() / 1000; }
std::int64_t seconds() { return microseconds() / 1000000; }
double now() { return static_cast<double>(microseconds()) / 1e6; }

void freeze(std::int64_t milliseconds) {
    s_frozenAt = milliseconds;
    s_advanced = 0;
    s_isFrozen = true;
}

void advance(double seconds) { s_advanced = s_advanced + seconds; }
void unfreeze() { s_isFrozen = false; }

}
