#pragma once

#include <functional>
#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Interval in seconds of timers that show a remaining time. It is shorter than a second, so that no second is skipped.
constexpr float countdownInterval = 0.25f;

/// Keeps a label up to date with the time that is left until a point in world time. The countdown is a child of the label.
class Countdown : public Node {
public:
    /// Returns the label's text for a remaining time such as "01:02:03".
    using Wording = std::function<std::string(const std::string& timeLeft)>;

    /// Replaces an earlier countdown of the label. `ended` runs once, from a timer, and must not hold a strong reference to the view.
    static void show(CCLabelZD* label, int endTime, Wording wording = nullptr, std::function<void()> ended = nullptr);
    /// Stops the label's countdown. The text does not change.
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
