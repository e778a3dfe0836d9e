#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCModelLayerColor;

/// A turning wheel over an area that waits for an answer. With an opacity of 0 or more it also keeps touches away.
class WaitInterface : public Layer {
public:
    /// How long anything waits for an answer at most.
    static constexpr float longestWait = 60;

    /// Null without a parent. Shows after the delay; the caller removes it.
    static WaitInterface* show(Node* parent, Point centre, Size size, int maskOpacity = -1, float delay = 0);
    /// Keeps touches away from now on, and is seen only when the answer takes longer than this.
    void hideAtFirst(float seconds);
    void remove();
    bool init(Point centre, Size size, int maskOpacity);

private:
    void createTouchMask(int opacity);
    void createLoadingAni();
    void doShowAni(float seconds);

    Point m_centre;
    Size m_area;
    CCSafeObject<CCModelLayerColor> m_mask;
    CCSafeObject<Sprite> m_wheel;
};

}
