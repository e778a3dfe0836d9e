#pragma once

#include <cmath>

#include "Classes/engine.h"

namespace game {

/// Swallows the second tap of a double tap if the first one has opened or closed a popup or a ring of buttons, moved the rows of a list or
/// replaced a button. The second tap would hit something that the player has not seen yet. A tap is also swallowed if a
/// reply has just made such a change while the player keeps tapping one place.
class DoubleTapGuard : public Node, public TouchDelegate {
public:
    static constexpr double usualSeconds = 0.4;
    /// For this many seconds after such a change, taps at the place of the last tap are ignored. 0 disables the guard.
    static inline double seconds = usualSeconds;

    /// Returns true if the last payment, at `paidAt`, is so recent that the current tap may be the second tap of a double tap. Payments
    /// without a confirmation must ignore such a tap, or the player would pay twice.
    static bool isSecondHalf(double paidAt) { return std::abs(clock::now() - paidAt) < seconds; }

    static DoubleTapGuard* create();
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    void onChange(Object* object);
    bool isTooSoon() const;

    /// The last touch. Its position is updated while the touch moves, so a drag does not count as the first tap of a double tap.
    Ref<Touch> m_lastTouch;
    double m_timeOfChange = 0;
    unsigned m_frameOfChange = 0;
    bool m_hasChanged = false;
};

}
