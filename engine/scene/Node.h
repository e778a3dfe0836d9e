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

/// Element of the scene graph, with position, size, children, timers and actions. Draws nothing itself.
///
/// A node can be created without a scene and without an OpenGL context. Some data records also derive from this class, so keep it small.
class Node : public Object {
public:
    static constexpr int noTag = -1;

    static Node* create();
    Node();
    /// A copy has the same position, appearance and user data, but no parent, children, timers or actions.
    Node(const Node& other);
    Node& operator=(const Node& other);
    ~Node() override;
    virtual bool init();

    // Position and size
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
    /// Returns the scale of both axes, or that of x if they differ; a `CCLabelZD` may return half of it.
    virtual float getScale() const { return m_scaleX; }
    virtual float getScaleX() const { return m_scaleX; }
    virtual float getScaleY() const { return m_scaleY; }
    /// Sets the rotation in degrees, clockwise.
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
    /// With `ignore`, the position of the node is that of its lower left corner instead of its anchor, as for layers. Scale and rotation
    /// still refer to the anchor.
    void ignoreAnchorPointForPosition(bool ignore) { m_ignoreAnchor = ignore; }
    bool isIgnoreAnchorPointForPosition() const { return m_ignoreAnchor; }
    virtual void setContentSize(Size size);
    void setContentSize(float width, float height) { setContentSize(Size(width, height)); }
    /// Returns the node's own size. This function is not virtual: the game's standard label, `CCLabelZD`, hides it with one that returns
    /// the size of the text, but the engine must get the label's own size, which is 0.
    Size getContentSize() const { return m_size; }
    /// Returns the node's bounding box in its parent's space.
    Rect boundingBox() const;

    // Appearance
    virtual void setVisible(bool visible) { m_visible = visible; }
    virtual bool isVisible() const { return m_visible; }
    /// Returns whether the node and all its ancestors are visible.
    bool isShown() const;
    virtual void setOpacity(int opacity);
    virtual int getOpacity() const { return m_opacity; }
    virtual void setColor(Color3 color);
    virtual Color3 getColor() const { return m_color; }
    /// Returns the opacity or colour that is drawn: the node's own, multiplied by those that cascade from its ancestors.
    int getDisplayedOpacity() const { return m_shownOpacity; }
    Color3 getDisplayedColor() const { return m_shownColor; }
    /// Sets whether colour and opacity also apply to the children. Sprites, labels and controls do this by default.
    void setCascade(bool cascade);
    bool isCascade() const { return m_cascade; }

    // Children and parent
    void addChild(Node* child);
    void addChild(Node* child, int zOrder);
    /// Adds a child. The two shorter forms call this one; without z or tag, the child keeps its own. A child that already has a parent is
    /// moved, together with its timers and actions. Null is ignored.
    virtual void addChild(Node* child, int zOrder, int tag);
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);
    /// Removes the node from its parent, if there is one.
    void removeFromParent(bool cleanup = true);
    virtual Node* getChildByTag(int tag) const;
    /// Returns the child as a T; null if it is missing or of another class.
    template <class T>
    T* childByTag(int tag) const {
        return dynamic_cast<T*>(getChildByTag(tag));
    }
    /// Returns the children in draw order. Iterate over a copy if the loop may change the list.
    const std::vector<Node*>& getChildren() const;
    unsigned getChildrenCount() const;
    Node* getParent() const { return m_parent; }
    /// Returns whether `TouchDispatcher::markView` has marked the node. Touch handlers of equal priority are ordered by such views.
    bool isView() const { return m_isView; }
    virtual void reorderChild(Node* child, int zOrder);
    void setZOrder(int zOrder);
    int getZOrder() const { return m_zOrder; }
    /// Returns the child's number in the order of adding, which decides the draw order among children of equal z.
    int getOrderOfArrival() const { return m_arrival; }
    void setTag(int tag);
    int getTag() const { return m_tag; }
    /// Stores a number that the engine does not use.
    void setUserData(std::intptr_t data);
    std::intptr_t getUserData() const;
    void setUserObject(Object* object);
    Object* getUserObject() const;
    /// Sets an object of the engine that lives as long as this node, such as the timelines of a layout.
    void setCompanion(Object* object);
    Object* getCompanion() const;

    // Entering and leaving the running scene
    /// Called each time the node enters the running scene, also when a page that another page had replaced is shown again. Overrides must
    /// call the base class, which lets the children enter.
    virtual void onEnter();
    virtual void onExit();
    bool isRunning() const { return m_running; }
    /// Ends the subtree's actions and node timers, and runs the clean-up functions.
    virtual void cleanup();
    /// Sets the clean-up function, instead of an earlier one. It runs once: in `cleanup`, or else at destruction.
    void setCleanFunction(std::function<void()> function);

    // Timers, which pause while the node is not in the running scene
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
    /// Removes all timers and the update of this node.
    void unscheduleAllSelectors();

    // Actions, which also pause while the node is not in the running scene
    Action* runAction(Action* action);
    void stopAllActions();
    void stopActionByTag(int tag);
    Action* getActionByTag(int tag) const;
    unsigned numberOfRunningActions() const;
    void pauseSchedulerAndActions();
    void resumeSchedulerAndActions();

    // Coordinates
    /// Returns the transform from this node's space to its parent's.
    virtual Transform nodeToParentTransform() const;
    Transform nodeToWorldTransform() const;
    Point convertToNodeSpace(Point world) const;
    Point convertToWorldSpace(Point local) const;
    /// Like `convertToWorldSpace`, but `local` is measured from the anchor point instead of the lower left corner.
    Point convertToWorldSpaceAR(Point local) const;
    Point convertTouchToNodeSpace(const Touch* touch) const;

    // Drawing
    /// Draws children with negative z, this node, then the other children.
    virtual void visit(Renderer& renderer);
    /// Draws this node without its children, in its own space.
    virtual void draw(Renderer& /*renderer*/) {}
    /// Returns whether this node's clipping rectangle hides its children at this point of the window.
    virtual bool clipsAway(Point /*window*/) const { return false; }

protected:
    /// Called when the displayed colour or opacity has changed.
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
