#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

enum FlyHintType { FLY_HINT_SERVER_STOP = 0, FLY_HINT_KINGDOM = 1, FLY_HINT_MONSTER = 2, FLY_HINT_CHAT = 3 };

/// A strip near the top of the window that unfolds, rolls a text once and folds away.
///
/// The countdown to a stop of the server stays until then, folded away, and shows itself at 15, 10, 5 and 1 minutes. The
/// other kinds leave after their text.
class FlySystemUpdateHint : public CCAniNode, public LayoutOwner {
public:
    /// The end is world time in seconds and counts for the countdown only, as does `showNow`: the others always show.
    /// Null while the shell's chat screen is in front.
    static FlySystemUpdateHint* create(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon);
    /// Seconds from its appearance until it is folded away again.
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
    int m_secondsLeft = 0;  // at the last tick
};

}
