/*
 * Claims each touch in `ccTouchBegan`, because the dispatcher reports the end of a touch only to
 * delegates that claimed its beginning. `setTouchPoint` holds until the next touch ends.
 */
#pragma once

#include "Classes/engine.h"

namespace game {

/// Node that records where the last touch ended.
class TouchSprite : public Node, public TouchDelegate {
public:
    static TouchSprite* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    Point getTouchPoint() const { return m_point; }
    void setTouchPoint(Point point) { m_point = point; }
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override { m_point = touch->getLocation(); }

private:
    Point m_point;
};

}
