/*
 * Rolls a text through a banner that opens and closes by vertical scaling. While the chat is
 * showing, `create` hands the hint to the chat service and returns null; otherwise it loads the
 * layout and builds the banner. A countdown runs `loop` every second, which compares the remaining
 * time with the last tick and calls `show` when a reminder is due. The other kinds call `show`
 * once, directly from `create`.
 */
#include "Classes/view/guiExt/FlySystemUpdateHint.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/ChatService/ChatServiceLumo.h"
#include "Classes/Ext/GUI/FlyRollingText.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
constexpr float windowWidth = 320, fontSize = 24, speed = 60;
constexpr float unfoldTime = 0.2f, foldTime = 0.4f;
constexpr Color3 textColor{245, 233, 215};
constexpr int reminders[] = {900, 600, 300, 60};
/// Below this number of seconds, the remaining time is shown in seconds, because the text for minutes needs at least two.
constexpr int shownInMinutes = 120;

const ViewEntry<FlySystemUpdateHint> s_entry("FlySystemUpdateHint", [] {
    return FlySystemUpdateHint::create(0, true, lang(texts::whatFoodIsFor), FLY_HINT_KINGDOM, "");
});
}

FlySystemUpdateHint* FlySystemUpdateHint::create(double endTime, bool showNow, const std::string& text, int kind, const std::string& icon) {
    if (ChatServiceLumo::isChatShowing) {
        const double secondsLeft = endTime - data()->getWorldTime();
        ChatServiceLumo::flySystemUpdateHint(secondsLeft, showNow, kind != FLY_HINT_SERVER_STOP, text, icon);
        return nullptr;
    }
    auto* hint = initialised(new FlySystemUpdateHint);
    CCBLoadFile("FlySystemUpdateHint", hint, hint);
    // The banner starts folded; the first `ScaleTo` in `show` opens it.
    hint->setScaleY(0);
    hint->m_icon = icon;
    hint->m_endTime = endTime;
    hint->m_showNow = showNow;
    hint->m_isCountdown = kind == FLY_HINT_SERVER_STOP;
    if (hint->m_isCountdown) {
        // One more than the real value, so that a countdown created exactly at a reminder still
        // crosses it. With 900 seconds left, the first tick compares 901 with about 899.
        hint->m_secondsLeft = hint->secondsLeft() + 1;
        hint->schedule(&FlySystemUpdateHint::loop, 1);
    } else {
        // Show a kingdom's message twice if it has no icon, so that the player has time to read a short one.
        hint->show(kind == FLY_HINT_KINGDOM && icon.empty() ? text + std::string(10, ' ') + text : text);
    }
    return hint;
}

void FlySystemUpdateHint::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_container); }

void FlySystemUpdateHint::show(const std::string& text) {
    if (!m_container) return;
    auto* rolling = FlyRollingText::create(text, windowWidth, fontSize, textColor, speed, 1, m_icon);
    m_container->removeAllChildren();
    m_container->addChild(rolling);
    m_rollTime = unfoldTime + rolling->getRollingTime() + foldTime;
    // If the previous run has not ended yet, its scaling would otherwise compete with the new one.
    stopAllActions();
    // For a countdown, the null ends the sequence after the folding, so the node and its timer
    // live on.
    runAction(Sequence::create(ScaleTo::create(unfoldTime, 1), DelayTime::create(rolling->getRollingTime()),
                               ScaleTo::create(foldTime, 1, 0), m_isCountdown ? nullptr : RemoveSelf::create()));
}

// The remaining time is computed from the clock, not by counting ticks, since the game may have been in the background meanwhile.
int FlySystemUpdateHint::secondsLeft() const { return static_cast<int>(m_endTime) - data()->getWorldTime(); }

void FlySystemUpdateHint::loop(float) {
    const int before = std::exchange(m_secondsLeft, secondsLeft());
    if (m_secondsLeft < 1) {
        removeFromParent();
        return;
    }
    // A reminder is due when the time passes it, not just when it is equal, so a late tick from
    // 302 to 298 still announces 300.
    const bool reminds =
        std::any_of(std::begin(reminders), std::end(reminders), [&](int time) { return before > time && m_secondsLeft <= time; });
    if (!reminds && !m_showNow) return;
    if (std::exchange(m_showNow, false) && getAnimationManager()) getAnimationManager()->runAnimationsForSequenceNamed("flash");
    show(countdownText());
}

std::string FlySystemUpdateHint::countdownText() const {
    const bool inSeconds = m_secondsLeft < shownInMinutes;
    // Minutes are rounded down: 150 seconds give 2 minutes, while 119 are shown as seconds.
    return lang(inSeconds ? texts::serverOfflineInSeconds : texts::serverOfflineInMinutes,
                std::to_string(inSeconds ? m_secondsLeft : m_secondsLeft / 60));
}

}
