#pragma once

#include <algorithm>

#include "engine/run/Clock.h"

namespace game {

/// The minimum pause between two requests of one kind that the game sends by itself, without a tap. A reply does not shorten the pause.
class QuestionPause {
public:
    void begin() { m_begun = engine::clock::now(); }
    bool isOver() const { return secondsLeft() == 0; }
    float secondsLeft() const {
        const double passed = engine::clock::now() - m_begun;
        // If the device's clock was set back, end the pause: otherwise the next request could be delayed for hours.
        return passed < 0 ? 0 : static_cast<float>(std::max(0.0, length - passed));
    }

private:
    static constexpr double length = 5;
    double m_begun = 0;
};

}
