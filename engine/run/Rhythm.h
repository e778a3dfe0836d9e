#pragma once

#include <chrono>

namespace engine {

/// Keeps a loop at the frame rate that the director demands.
class Rhythm {
public:
    /// Waits until the next frame is due. Returns the seconds since the last frame, at most 0.25, so that the game does not jump ahead
    /// after a long pause.
    float wait();

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point m_last = Clock::now();
};

}
