#pragma once

#include <memory>

#include "engine/base/Listener.h"
#include "engine/scene/Layer.h"

namespace engine {

class ScrollView;

/// Hears of every change of a scroll view's offset, also of those made by code.
class ScrollViewDelegate {
public:
    virtual ~ScrollViewDelegate();
    virtual void scrollViewDidScroll(ScrollView*) {}
    virtual void scrollViewDidZoom(ScrollView*) {}
};

enum class ScrollDirection { None, Horizontal, Vertical, Both };

/// Shows a part of a larger container, which fingers drag.
///
/// Offset y: view height − content height shows the top, 0 the end; short contents rest at a positive offset.
/// Setting an offset never clamps, reports at once, and may be done inside the report. Children go to the container.
/// Claims touches at priority 1 but never swallows them, and can be dragged by the buttons that it holds.
class ScrollView : public Layer {
public:
    /// As large as the window.
    static ScrollView* create();
    /// Makes its own container when none is given.
    static ScrollView* create(Size viewSize, Node* container = nullptr);
    ScrollView();
    ~ScrollView() override;
    bool init() override;
    virtual bool initWithViewSize(Size viewSize, Node* container);

    void setViewSize(Size size);
    Size getViewSize() const { return m_viewSize; }
    Node* getContainer() const { return m_container; }
    void setContainer(Node* container);
    /// The container's size.
    void setContentSize(Size size) override;
    void setContentSize(float width, float height) { setContentSize(Size(width, height)); }
    Size getContentSize() const;
    virtual void setDirection(ScrollDirection direction) { m_direction = direction; }
    ScrollDirection getDirection() const { return m_direction; }

    void setContentOffset(Point offset, bool animated = false);
    void setContentOffsetInDuration(Point offset, float seconds);
    Point getContentOffset() const;
    /// Stands at the top and the left.
    void showTop();
    /// View size − content size: shows the top and the right end. Above the maximum for short contents.
    virtual Point minContainerOffset() const;
    /// Shows the left and the lower end.
    virtual Point maxContainerOffset() const;
    /// Whether fingers may pull the container past its ends. Off in the middle of a drag stops the drag at once.
    void setBounceable(bool bounces);
    void setClippingToBounds(bool clips) { m_clips = clips; }
    float getZoomScale() const;

    /// A finger moves the contents now.
    bool isDragging() const;
    /// The finger has left its place along the scroll direction, or has caught the contents while they flew. Also true
    /// while the end of that touch is told, so that rows can tell a tap from a drag.
    bool isTouchMoved() const;
    /// Whether a list around the node follows a finger: a press inside it has become a drag then.
    static bool isMovedAround(const Node* node);
    /// Ends a drag, a fling and the spring back; the view stays usable.
    void stopScrolling();
    void setDelegate(ScrollViewDelegate* delegate) { m_delegate = delegate; }

    /// Off in the middle of a drag stops the drag at once.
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

    /// The rectangle on the window in which the contents show.
    Rect getViewRect() const;

protected:
    /// After every change of the offset.
    virtual void offsetChanged();
    /// The nearest offset at which nothing is pulled past its end along the scroll direction. Short contents rest at
    /// the top left.
    Point restingPlace(Point offset) const;

private:
    struct Motion;
    void moveTo(Point offset);
    bool takeTouch(Touch* touch);
    void letGo(Point velocity);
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
