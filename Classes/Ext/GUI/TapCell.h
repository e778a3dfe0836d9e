#pragma once

#include "Classes/engine.h"

namespace game {

/// List cell that reacts to a tap. A touch that moves up to `steadyFinger` points is a tap, even if it scrolls the list.
class TapCell : public TableViewCell, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    /// Returns true if the touch is on the part of the cell that reacts to taps.
    virtual bool isHit(const Touch* touch) const = 0;
    virtual void tapped() = 0;
};

}
