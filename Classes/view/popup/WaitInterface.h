#pragma once

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"

namespace game {

class CCModelLayerColor;

/// Spinner over an area that waits for a server's answer. With a mask opacity of 0 or more it also blocks touches.
class WaitInterface : public Layer {
public:
    /// Seconds after which a reply is overdue.
    static constexpr float longestWait = 60;

    /// Shows the spinner in `parent` after `delay` seconds, and returns it. The caller has to remove it. Returns null if `parent` is null.
    static WaitInterface* show(Node* parent, Point centre, Size size, int maskOpacity = -1, float delay = 0);
    /// Hides the spinner and its dark mask for this many seconds. The invisible mask still blocks touches.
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
