/*
 * Counts the starts and stops of an action and turns elapsed seconds into progress for actions
 * with a duration.
 */
#include "engine/action/Action.h"

namespace engine {

void Action::start(Node* target) {
    m_target = target;
    ++m_run;
}

void Action::stop() {
    m_target = nullptr;
    ++m_run;
}

void IntervalAction::start(Node* target) {
    Action::start(target);
    m_elapsed = 0;
}

float IntervalAction::step(float seconds) {
    m_elapsed += seconds;
    float left = m_elapsed - m_duration;
    // After 0.5 of 2 seconds this passes 0.25 and the result is -1.5. A duration of 0 never
    // reaches the division, because `left` is then not negative.
    progress(left < 0 ? m_elapsed / m_duration : 1);
    return left;
}

}
