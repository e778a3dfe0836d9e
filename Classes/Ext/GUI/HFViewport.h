#pragma once

#include <map>

#include "Classes/engine.h"

namespace game {

/// Receives the gestures on an `HFViewport`. Usually, a scene is the delegate. Points are in the coordinates of the node that the viewport
/// moves, unless noted otherwise.
class ITouchDelegate {
public:
    virtual ~ITouchDelegate() = default;
    virtual bool onBeginScroll(Point) { return true; }
    virtual void onStepScroll(Point, Point /*way*/) {}
    virtual void onEndScroll(Point) {}
    virtual void onSingleTouchBegin(Point) {}
    /// Called for a tap, that is, when a touch ends and has hardly moved.
    virtual void onSingleTouchEnd(Point) {}
    /// The positions of both touches of a pinch are in window coordinates, in `onBeginZoom` and `onStepZoom`.
    virtual void onBeginZoom(Point, Point) {}
    virtual void onStepZoom(Point, Point) {}
    virtual void onEndZoom(float /*scale*/) {}
    /// Called when the node has come to rest after a drag, but not if a touch stops it.
    virtual void autoMoveEnd() {}
    virtual void onSingleTouchBegin(Touch*) {}
    virtual void onSingleTouchEnd(Touch*) {}
};

/// Lets the player scroll and zoom a large node, the target. The target follows drags and pinches, glides on after a drag, and stops at its
/// bounds.
class HFViewport : public Layer {
public:
    enum TouchMode { Idle = 0, Scroll = 1, Coast = 3, Zoom = 4, Settle = 5, Hold = 6 };

    static HFViewport* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;

    // Functions for the moved node, its size and its limits
    void setViewPortTarget(Node* target) { m_target = target; }
    void setTouchDelegate(ITouchDelegate* delegate) { m_delegate = delegate; }
    ITouchDelegate* getTouchDelegate() const { return m_delegate; }
    /// Sets the part of the target that the player can scroll to: from −`bound.origin` to `bound.size`, in the target's coordinates.
    void setWorldBound(Rect bound) { m_bound = bound; }
    Rect getWorldBound() const { return m_bound; }
    /// Sets how many points the player can scroll beyond the part set by `setWorldBound`. Otherwise, buttons at the window's edges would
    /// cover the edges of this part.
    void setMargins(Size margins) { m_margins = margins; }
    void setSceneSize(int width, int height) { m_sceneSize = Size(width, height); }
    void setMapSize(Size size) { m_mapSize = size; }
    Size getMapSize() const { return m_mapSize * m_zoom; }
    void setZoomLimitationMin(float scale) { m_minimum = scale; }
    void setZoomLimitationMax(float scale) { m_maximum = scale; }
    float getZoomLimitationMin() const { return m_minimum; }
    float getZoomLimitationMax() const { return m_maximum; }
    /// Returns the smallest scale at which the part of the target set by `setWorldBound` still fills the window.
    float getMinZoom() const;

    // Functions that allow or forbid kinds of movement
    void setMovable(bool movable) { m_movable = movable; }
    bool getMovable() const { return m_movable; }
    void setForceStopScroll(bool stop) { m_forceStop = stop; }
    bool getForceStopScroll() const { return m_forceStop; }
    /// While this is true, the target does not follow moving touches.
    void setFreezeMove(bool frozen) { m_frozen = frozen; }
    /// Limits the speed at which the target glides on after a drag. `speed` is in points per frame along each axis.
    void setFastestCoast(Point speed) { m_fastestCoast = speed; }
    void setBounceBack(bool bounce) { m_bounceBack = bounce; }
    void setZoomEnabled(bool enabled) { m_zoomEnabled = enabled; }

    // Functions that move or zoom the target without a touch
    void updatePosition(Point position, bool animated = false, float duration = 0.3f, bool bound = true);
    void scrollTo(Point position, Callback* done = nullptr, bool animated = true);
    void applyZoom(float scale);
    void unscheduleAll();
    Point getCurrentCenterGridPoint() const;

    // Functions for the current scale and gesture
    float getCurZoomScale() const { return m_zoom; }
    void setCurZoomScale(float scale) { m_zoom = scale; }
    int getTouchMode() const { return m_mode; }
    void setTouchMode(int mode) { m_mode = static_cast<TouchMode>(mode); }
    bool getIsProcessingScroll() const { return m_scrolling; }
    bool getIsProcessingZoom() const { return m_zooming; }

    void ccTouchesBegan(const std::vector<Touch*>& touches) override;
    void ccTouchesMoved(const std::vector<Touch*>& touches) override;
    void ccTouchesEnded(const std::vector<Touch*>& touches) override;
    void ccTouchesCancelled(const std::vector<Touch*>& touches) override { ccTouchesEnded(touches); }

private:
    bool canScroll() const { return !m_forceStop && m_movable; }
    Point toTarget(const Touch* touch) const;
    Point bounded(Point position);
    void applyPosition(Point way);
    void scrollArrived();
    void endFinger(Touch* touch);
    Ref<Object> holdOwner() const;
    void stepScroll(Touch* touch);
    void endScroll(Touch* touch);
    void intervalMove(float seconds);
    void beginZoom(Point first, Point second);
    void stepZoom(Point first, Point second);
    void endZoom();
    void settle(float step);
    void intervalZoom(float seconds);
    static double milliseconds();

    Node* m_target = nullptr;
    ITouchDelegate* m_delegate = nullptr;
    Rect m_bound;
    Size m_sceneSize, m_mapSize, m_margins;
    float m_minimum = 0.5f, m_maximum = 2, m_zoom = 1;
    std::map<int, Point> m_fingers;
    TouchMode m_mode = Idle;
    Point m_touchBegan, m_scrollStart, m_operationStart, m_lastMove, m_velocity;
    Point m_fastestCoast{INFINITY, INFINITY};
    double m_lastMoveTime = 0;
    float m_pointsPerInch = 160;
    float m_fingerDistance = 1, m_oldScale = 1, m_settleStep = 0;
    Point m_zoomCentre, m_zoomCentreInTarget;
    bool m_bounceBack = true, m_zoomEnabled = true, m_movable = true;
    bool m_forceStop = false, m_frozen = false, m_movedFar = false, m_gestureMoved = false, m_scrollBegan = false;
    bool m_scrolling = false, m_zooming = false, m_pinchRemainder = false;
};

}
