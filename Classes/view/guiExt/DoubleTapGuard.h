#pragma once

#include <cmath>
#include <optional>

#include "Classes/engine.h"

namespace game {

/// Swallows the second tap of a double tap if the first one has, for example, opened a popup, moved the rows of a list or replaced a
/// button. The second tap would hit something that the player has not seen yet. A tap is also swallowed if a reply has just made such a
/// change while the player keeps tapping one place.
class DoubleTapGuard : public Node, public TouchDelegate {
public:
    static constexpr double usualSeconds = 0.4;
    /// For this many seconds after such a change, taps at the place of the last tap are ignored. 0 disables the guard.
    static inline double seconds = usualSeconds;

    /// Returns true if the last payment, at `paidAt`, is so recent that the current tap may be the second tap of a double tap. Payments
    /// without a confirmation must ignore such a tap, or the player would pay twice.
    static bool isSecondHalf(double paidAt) { return std::abs(clock::now() - paidAt) < seconds; }

    /// Makes the game ignore all touches and the back key for half a second. Call this after opening a dialog that the player has not asked
    /// for: otherwise, a tap meant for the screen below closes the dialog before the player can read it.
    static void protectDialog();
    static bool isProtectingDialog();

    static DoubleTapGuard* create();
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    /// The moment of a change on the screen.
    struct Moment {
        double time = 0;
        unsigned frame = 0;
        static Moment present();
        /// Whether the player has had less than `limit` seconds to see the change.
        bool isRecent(double limit) const;
    };

    void onChange(Object* object);
    bool isTooSoon() const { return m_hasChanged && seconds > 0 && m_change.isRecent(seconds); }

    /// The last touch. Its position is updated while the touch moves, so a drag does not count as the first tap of a double tap.
    Ref<Touch> m_lastTouch;
    Moment m_change;
    bool m_hasChanged = false;

    static std::optional<Moment> s_dialog;
};

}
