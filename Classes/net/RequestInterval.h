#pragma once

#include <algorithm>

#include "engine/run/Clock.h"

namespace game {

/// Limits how often the game sends a request by itself, without a tap of the player. `length` is the shortest time in seconds between two
/// such requests.
class RequestInterval {
public:
    void begin() { m_begun = engine::clock::now(); }
    bool isOver() const { return secondsLeft() == 0; }
    float secondsLeft() const {
        const double passed = engine::clock::now() - m_begun;
        // End the interval if the device's clock was set back. Otherwise, the next request could be delayed for hours.
        return passed < 0 ? 0 : static_cast<float>(std::max(0.0, length - passed));
    }

private:
    static constexpr double length = 5;
    double m_begun = 0;
};

}
