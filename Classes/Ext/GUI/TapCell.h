#pragma once

#include "Classes/engine.h"

namespace game {

/// A row or a field of a list that answers a tap on its picture; a finger that moves on drags the list instead.
class TapCell : public TableViewCell, public TouchDelegate {
public:
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

protected:
    /// Whether a tap here is meant for this cell.
    virtual bool isHit(const Touch* touch) const = 0;
    virtual void tapped() = 0;
};

}
