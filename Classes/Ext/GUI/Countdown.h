#pragma once

#include <functional>
#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Interval in seconds of timers that show a remaining time. It is shorter than a second, so that no second is skipped.
constexpr float countdownInterval = 0.25f;

/// Keeps a label showing the time that is left, by the world's clock. It lives as a child of the label.
class Countdown : public Node {
public:
    /// Makes the label's text from the time as "01:02:03".
    using Wording = std::function<std::string(const std::string& timeLeft)>;

    /// Takes the place of the label's former countdown. `ended` runs once, from a timer, and must not keep the view alive.
    static void show(CCLabelZD* label, int endTime, Wording wording = nullptr, std::function<void()> ended = nullptr);
    /// The text stays as it is.
    static void stop(CCLabelZD* label);
    void onEnter() override;

private:
    void write();
    void tick(float);

    int m_endTime = 0;
    Wording m_wording;
    std::function<void()> m_ended;
};

}
