#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

enum FlyHintType { FLY_HINT_SERVER_STOP = 0, FLY_HINT_KINGDOM = 1, FLY_HINT_MONSTER = 2, FLY_HINT_CHAT = 3 };

/// Banner near the top of the window that unfolds, scrolls a text through once, and closes. The countdown to a server shutdown
/// (`FLY_HINT_SERVER_STOP`) exists until the shutdown. It unfolds 15, 10, 5 and 1 minutes before the end. The other kinds remove themselves
/// after their text.
class FlySystemUpdateHint : public CCAniNode, public LayoutOwner {
public:
    /// `endTime` is the end of the countdown, in seconds of world time. With `showNow`, the countdown also unfolds at once. The other kinds
    /// ignore both and always unfold at once.
    static FlySystemUpdateHint* create(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon);
    /// Returns the time in seconds for which the banner is visible.
    float getRollTime() const { return m_rollTime; }

private:
    void bindLayout(LayoutBinder& layout) override;
    void show(const std::string& text);
    void loop(float seconds);
    int secondsLeft() const;
    std::string countdownText() const;

    CCSafeObject<Node> m_container;
    double m_endTime = 0;
    std::string m_icon;
    float m_rollTime = 0;
    bool m_isCountdown = false, m_showNow = false;
    int m_secondsLeft = 0;  // the seconds until `m_endTime`, as of the last tick
};

}
