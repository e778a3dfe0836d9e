#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/run/Scheduler.h"

namespace engine {

class Action;
class Renderer;
class Touch;

/// A place in the scene graph: position, size, children, timers and actions. Draws nothing itself.
///
/// Can be made without a scene and without a drawing context; records derive from it by the hundred, so it is small.
class Node : public Object {
public:
    static constexpr int noTag = -1;

    static Node* create();
    Node();
    /// A copy has the same place, look and data, but no parent, children, timers or actions.
    Node(const Node& other);
    Node& operator=(const Node& other);
    ~Node() override;
    virtual bool init();

    // Place
    virtual void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point(x, y)); }
    virtual Point getPosition() const { return m_position; }
    void setPositionX(float x) { setPosition(Point(x, getPosition().y)); }
    void setPositionY(float y) { setPosition(Point(getPosition().x, y)); }
    float getPositionX() const { return getPosition().x; }
    float getPositionY() const { return getPosition().y; }
    virtual void setScale(float scale);
    void setScale(float x, float y) {
        setScaleX(x);
        setScaleY(y);
    }
    virtual void setScaleX(float scale);
    virtual void setScaleY(float scale);
    /// The scale of both axes; that of x when they differ.
    virtual float getScale() const { return m_scaleX; }
    virtual float getScaleX() const { return m_scaleX; }
    virtual float getScaleY() const { return m_scaleY; }
    /// Degrees, clockwise.
    virtual void setRotation(float degrees);
    virtual float getRotation() const { return m_rotation; }
    virtual void setSkewX(float degrees);
    virtual void setSkewY(float degrees);
    float getSkewX() const { return m_skewX; }
    float getSkewY() const { return m_skewY; }
    virtual void setAnchorPoint(Point anchor);
    void setAnchorPoint(float x, float y) { setAnchorPoint(Point(x, y)); }
    Point getAnchorPoint() const { return m_anchor; }
    Point getAnchorPointInPoints() const { return {m_anchor.x * m_size.width, m_anchor.y * m_size.height}; }
    /// Layers: placed by the lower left corner whatever the anchor, while scale and rotation go about the anchor.
    void ignoreAnchorPointForPosition(bool ignore) { m_ignoreAnchor = ignore; }
    bool isIgnoreAnchorPointForPosition() const { return m_ignoreAnchor; }
    virtual void setContentSize(Size size);
    void setContentSize(float width, float height) { setContentSize(Size(width, height)); }
    /// Not virtual: a wrapper may report its inner label while its own place stays without extent.
    Size getContentSize() const { return m_size; }
    /// The node's area in its parent's space.
    Rect boundingBox() const;

    // Look
    virtual void setVisible(bool visible) { m_visible = visible; }
    virtual bool isVisible() const { return m_visible; }
    /// Visible, and every ancestor too.
    bool isShown() const;
    virtual void setOpacity(int opacity);
    virtual int getOpacity() const { return m_opacity; }
    virtual void setColor(Color3 color);
    virtual Color3 getColor() const { return m_color; }
    /// What is drawn: own opacity and colour times those that reach down from the parents.
    int getDisplayedOpacity() const { return m_shownOpacity; }
    Color3 getDisplayedColor() const { return m_shownColor; }
    /// Whether colour and opacity reach the children: true for every sprite, and for nodes that ask for it.
    void setCascade(bool cascade);
    bool isCascade() const { return m_cascade; }

    // Family
    void addChild(Node* child);
    void addChild(Node* child, int zOrder);
    /// The one place through which every child arrives. The two shorter forms keep the child's own z and tag.
    /// A child that has a parent already moves here, with its timers and actions. Null is ignored.
    virtual void addChild(Node* child, int zOrder, int tag);
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);
    /// Does nothing without a parent.
    void removeFromParent(bool cleanup = true);
    virtual Node* getChildByTag(int tag) const;
    /// The tagged child as the asked-for class, null when missing or of another class.
    template <class T>
    T* childByTag(int tag) const {
        return dynamic_cast<T*>(getChildByTag(tag));
    }
    /// In draw order. Walk a copy when the walk may change the list.
    const std::vector<Node*>& getChildren() const;
    unsigned getChildrenCount() const;
    Node* getParent() const { return m_parent; }
    /// Touches rank by views; see `TouchDispatcher::markView`.
    bool isView() const { return m_isView; }
    virtual void reorderChild(Node* child, int zOrder);
    void setZOrder(int zOrder);
    int getZOrder() const { return m_zOrder; }
    /// Number of arrival in the parent, small and growing; decides among children of equal z.
    int getOrderOfArrival() const { return m_arrival; }
    void setTag(int tag);
    int getTag() const { return m_tag; }
    /// A number of the game's own.
    void setUserData(std::intptr_t data);
    std::intptr_t getUserData() const;
    void setUserObject(Object* object);
    Object* getUserObject() const;
    /// Something of the engine's own that lives as long as this node, such as a layout's timelines.
    void setCompanion(Object* object);
    Object* getCompanion() const;

    // Stage
    /// Runs each time the node comes on stage, and again when a covered view returns. Call the base first:
    /// children enter in it.
    virtual void onEnter();
    virtual void onExit();
    bool isRunning() const { return m_running; }
    /// Ends timers and actions of the whole subtree and runs the clean-up functions.
    virtual void cleanup();
    /// Runs once, at removal with clean-up or else at destruction; the latest given counts.
    void setCleanFunction(std::function<void()> function);

    // Timers of this node stand still while it is off stage
    template <class T>
    void schedule(void (T::*method)(float), float interval = 0, unsigned repeat = Scheduler::forever, float delay = 0) {
        scheduleTimer(static_cast<TimerMethod>(method), interval, repeat, delay);
    }
    template <class T>
    void scheduleOnce(void (T::*method)(float), float delay) {
        scheduleTimer(static_cast<TimerMethod>(method), 0, 0, delay);
    }
    template <class T>
    void unschedule(void (T::*method)(float)) {
        unscheduleTimer(static_cast<TimerMethod>(method));
    }
    template <class T>
    bool isScheduled(void (T::*method)(float)) const {
        return isTimerScheduled(static_cast<TimerMethod>(method));
    }
    void scheduleTimer(TimerMethod method, float interval, unsigned repeat, float delay);
    void unscheduleTimer(TimerMethod method);
    bool isTimerScheduled(TimerMethod method) const;
    void scheduleUpdate(int priority = 0);
    void unscheduleUpdate();
    /// Every timer and the update of this node.
    void unscheduleAllSelectors();

    // Actions wait for the stage too
    Action* runAction(Action* action);
    void stopAllActions();
    void stopActionByTag(int tag);
    Action* getActionByTag(int tag) const;
    unsigned numberOfRunningActions() const;
    void pauseSchedulerAndActions();
    void resumeSchedulerAndActions();

    // Spaces
    /// From this node's space to its parent's.
    virtual Transform nodeToParentTransform() const;
    Transform nodeToWorldTransform() const;
    Point convertToNodeSpace(Point world) const;
    Point convertToWorldSpace(Point local) const;
    /// Counted from the anchor instead of the lower left corner.
    Point convertToWorldSpaceAR(Point local) const;
    Point convertTouchToNodeSpace(const Touch* touch) const;

    // Drawing
    /// Draws children with negative z, this node, then the other children.
    virtual void visit(Renderer& renderer);
    /// This node's own picture, in its own space.
    virtual void draw(Renderer& /*renderer*/) {}
    /// True where this node cuts off what its children show at this point of the window.
    virtual bool clipsAway(Point /*window*/) const { return false; }

protected:
    /// Colour or opacity from above or of its own has changed.
    virtual void displayedColorChanged() {}
    void updateDisplayedColor();

private:
    struct Extra;
    struct Children;
    friend class ActionManager;
    friend class TouchDispatcher;
    void copyLook(const Node& other);
    void leaveParent();
    void remove(Node* child, bool cleanup);
    void leaveStage(bool cleanup);
    void runCleanFunction();
    Extra& extra();

    Node* m_parent = nullptr;
    std::unique_ptr<Children> m_children;
    std::unique_ptr<Extra> m_extra;
    Point m_position;
    Point m_anchor;
    Size m_size;
    float m_scaleX = 1, m_scaleY = 1;
    float m_rotation = 0, m_skewX = 0, m_skewY = 0;
    int m_zOrder = 0;
    int m_arrival = 0;
    int m_tag = noTag;
    Color3 m_color, m_shownColor;
    std::uint8_t m_opacity = 255, m_shownOpacity = 255;
    bool m_visible = true;
    bool m_running = false;
    bool m_ignoreAnchor = false;
    bool m_cascade = false;
    bool m_hasTimers = false;
    bool m_hasActions = false;
    bool m_isView = false;
    bool m_leaving = false;
};

}
