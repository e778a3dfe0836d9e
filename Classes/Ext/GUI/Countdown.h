#pragma once

#include <functional>
#include <string>

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// Interval in seconds at which labels with a remaining time are updated. It is shorter than a second, so that no second is skipped.
constexpr float countdownInterval = 0.25f;

/// Shows in a label how much time is left until `endTime`, and updates the label. The countdown is a child of the label.
class Countdown : public Node {
public:
    /// Function that returns the label's text. `timeLeft` is the remaining time, such as "01:02:03".
    using Wording = std::function<std::string(const std::string& timeLeft)>;

    /// Starts a countdown in the label, and removes an earlier one. `ended` runs once when the time is over. It must not hold a strong
    /// reference to the view.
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
