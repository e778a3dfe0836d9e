#pragma once

#include "Classes/engine.h"

namespace game {

/// Child of the main screen, which is laid out once: begins a new log-in when the window has got another shape, as on a phone that
/// was unfolded. Waits while the result of a purchase is due.
class WindowShapeWatch : public Node {
public:
    static WindowShapeWatch* create();
    void onEnter() override;

private:
    void check(float seconds);

    /// Height of the window for which the main screen was laid out, in points. The width is the same in all windows.
    float m_height = Director::getInstance()->getWinSize().height;
    /// Height at the last check.
    float m_lastHeight = m_height;
};

}
