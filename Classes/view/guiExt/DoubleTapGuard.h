#pragma once

#include <cmath>

#include "Classes/engine.h"

namespace game {

/// Swallows the second half of a double tap whose first half opened or closed a popup or a ring of buttons, moved the rows of a
/// list or exchanged a button: it would hit what the player has not seen yet.
class DoubleTapGuard : public Node, public TouchDelegate {
public:
    static constexpr double usualSeconds = 0.4;
    /// From the first touch to the second. 0 lets every tap pass.
    static inline double seconds = usualSeconds;

    /// For who pays without a question: the server may have answered a payment of that time between the halves of a double tap.
    static bool isSecondHalf(double paidAt) { return std::abs(clock::now() - paidAt) < seconds; }

    static DoubleTapGuard* create();
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    void onChange(Object* object);
    bool isTooSoon() const;

    /// Still moves with its finger, so that a drag is no half of a double tap.
    Ref<Touch> m_lastTouch;
    double m_lastTime = 0;
    unsigned m_frameOfChange = 0;
    bool m_hasChanged = false;
};

}
