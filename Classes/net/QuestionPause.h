#pragma once

#include <algorithm>

#include "engine/run/Clock.h"

namespace game {

/// Lies between two questions of one kind that the game asks by itself, without a tap. No answer shortens it.
class QuestionPause {
public:
    void begin() { m_begun = engine::clock::now(); }
    bool isOver() const { return secondsLeft() == 0; }
    float secondsLeft() const {
        const double passed = engine::clock::now() - m_begun;
        // A clock that was set back must not silence the game.
        return passed < 0 ? 0 : static_cast<float>(std::max(0.0, length - passed));
    }

private:
    static constexpr double length = 5;
    double m_begun = 0;
};

}
