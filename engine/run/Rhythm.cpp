/*
 * Paces a loop by sleeping until one interval after the last wake-up.
 */
#include "engine/run/Rhythm.h"

#include <algorithm>
#include <thread>

#include "engine/run/Director.h"

namespace engine {

float Rhythm::wait() {
    std::chrono::duration<double> interval(Director::getInstance()->getAnimationInterval());
    std::this_thread::sleep_until(m_last + std::chrono::duration_cast<Clock::duration>(interval));
    Clock::time_point now = Clock::now();
    // The next interval starts now, so lost time is not caught up.
    std::chrono::duration<float> passed = now - std::exchange(m_last, now);
    return std::min(passed.count(), 0.25f);
}

}
