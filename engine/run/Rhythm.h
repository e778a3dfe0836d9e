#pragma once

#include <chrono>

namespace engine {

/// Holds a loop to the pace that the director asks for.
class Rhythm {
public:
    /// Waits until the next frame is due and gives the seconds since the last one. After a stall the game goes on from
    /// where it was instead of leaping, so it is never more than a quarter.
    float wait();

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point m_last = Clock::now();
};

}
