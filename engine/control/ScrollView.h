#pragma once

#include <memory>

#include "engine/base/Listener.h"
#include "engine/scene/Layer.h"

namespace engine {

class ScrollView;

/// Receives every change of a scroll view's offset, including changes made by code.
class ScrollViewDelegate {
public:
    virtual ~ScrollViewDelegate();
    virtual void scrollViewDidScroll(ScrollView*) {}
    /// Never called, because the user cannot zoom a scroll view.
    virtual void scrollViewDidZoom(ScrollView*) {}
};

enum class ScrollDirection { None, Horizontal, Vertical, Both };

/// View that shows a part of a larger container, which can be dragged.
///
/// The y offset is view height − content height at the top, and 0 at the end. Content smaller than the view rests at a positive offset.
/// `setContentOffset` accepts any offset, also beyond the ends. Each change of the offset calls the delegate at once, which may set another
/// offset. Children are added to the container. By default, the touch priority is 1. A scroll view never swallows touches. A drag that
/// begins on a button inside the view also scrolls.
class ScrollView : public Layer {
public:
    /// Creates a view as large as the window.
    static ScrollView* create();
    /// Creates a scroll view of this size. If `container` is null, an empty container is created.
    static ScrollView* create(Size viewSize, Node* container = nullptr);
    ScrollView();
    ~ScrollView() override;
    bool init() override;
    virtual bool initWithViewSize(Size viewSize, Node* container);

    void setViewSize(Size size);
    Size getViewSize() const { return m_viewSize; }
    Node* getContainer() const { return m_container; }
    void setContainer(Node* container);
    /// Sets the size of the container, not of the view.
    void setContentSize(Size size) override;
    void setContentSize(float width, float height) { setContentSize(Size(width, height)); }
    Size getContentSize() const;
    virtual void setDirection(ScrollDirection direction) { m_direction = direction; }
    ScrollDirection getDirection() const { return m_direction; }

    void setContentOffset(Point offset, bool animated = false);
    void setContentOffsetInDuration(Point offset, float seconds);
    Point getContentOffset() const;
    /// Scrolls to the top left.
    void showTop();
    /// Returns view size − content size: the offset that shows the top right. If the content is smaller than the view, this is greater than
    /// `maxContainerOffset`.
    virtual Point minContainerOffset() const;
    /// Returns the offset that shows the bottom left.
    virtual Point maxContainerOffset() const;
    /// Sets whether a drag can pull the content past its ends. Switching this off stops a current drag at once.
    void setBounceable(bool bounces);
    void setClippingToBounds(bool clips) { m_clips = clips; }
    float getZoomScale() const;

    /// Returns whether a touch is dragging the content.
    bool isDragging() const;
    /// Returns whether the current touch counts as a drag. It does if it has moved along the scroll direction, or if it has stopped the
    /// motion after an earlier drag. The result stays true while the end of the touch is handled, so that rows can distinguish a tap from a
    /// drag.
    bool isTouchMoved() const;
    /// Returns whether a scroll view that contains the node is being dragged. A press on the node then no longer counts as a tap.
    static bool isMovedAround(const Node* node);
    /// Stops all motion, including a drag. The view stays usable.
    void stopScrolling();
    void setDelegate(ScrollViewDelegate* delegate) { m_delegate = delegate; }

    /// Sets whether the view receives touches. Switching them off stops a current drag at once.
    void setTouchEnabled(bool enabled) override;
    void registerWithTouchDispatcher() override;
    void addChild(Node* child, int zOrder, int tag) override;
    using Node::addChild;
    void removeAllChildren(bool cleanup = true) override;
    void removeChild(Node* child, bool cleanup = true) override;
    Node* getChildByTag(int tag) const override;
    void visit(Renderer& renderer) override;
    bool clipsAway(Point window) const override { return m_clips && !getViewRect().containsPoint(window); }
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    bool ccTouchBeganBelow(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

    /// Returns the visible rectangle, in window coordinates.
    Rect getViewRect() const;

protected:
    /// Called after every change of the offset.
    virtual void offsetChanged();
    /// Returns the nearest offset at which the content is not pulled past an end in the scroll direction. Content smaller than the view
    /// rests at the top left.
    Point restingPlace(Point offset) const;

private:
    struct Motion;
    void moveTo(Point offset);
    bool takeTouch(Touch* touch);
    void letGo(Point velocity);
    void endDrag();
    void stopMotion();
    void run(float seconds);
    void glide(float seconds);
    void fly(float seconds);

    std::unique_ptr<Motion> m_motion;
    Ref<Node> m_container;
    Listener<ScrollViewDelegate> m_delegate;
    Size m_viewSize;
    ScrollDirection m_direction = ScrollDirection::Both;
    bool m_bounces = true, m_clips = true;
};

}
