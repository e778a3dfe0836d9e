#pragma once

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"

namespace game {

/// Child of the main HUD, which is laid out only once. Starts a new log-in if the proportions of the window have changed, for example
/// because a phone was unfolded. Waits while a purchase is running, or while the player chooses a picture on the phone.
class WindowShapeWatch : public Node {
public:
    static WindowShapeWatch* create();
    void onEnter() override;

private:
    void check(float seconds);

    /// Height of the window for which the main HUD was laid out, in points. The width in points is the same for all windows.
    float m_height = windowSize().height;
    /// Height of the window at the last check.
    float m_lastHeight = m_height;
};

}
