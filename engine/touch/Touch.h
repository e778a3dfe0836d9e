#pragma once

#include <memory>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;
class TouchDispatcher;

/// Touch of one finger. Locations are in window coordinates.
class Touch : public Object {
public:
    explicit Touch(int id, Point location) : m_id(id), m_start(location), m_previous(location), m_location(location) {}
    int getID() const { return m_id; }
    Point getLocation() const { return m_location; }
    Point getPreviousLocation() const { return m_previous; }
    Point getStartLocation() const { return m_start; }
    Point getDelta() const { return m_location - m_previous; }
    void moveTo(Point location) {
        m_previous = m_location;
        m_location = location;
    }

private:
    int m_id;
    Point m_start, m_previous, m_location;
};

/// Receives touches. A targeted delegate receives them one by one, in the functions `ccTouch…`; a standard delegate receives all at once,
/// in `ccTouches…`. The dispatcher does not keep a delegate alive, except during a call, if the delegate is an Object.
class TouchDelegate {
public:
    virtual ~TouchDelegate();
    /// Returns true to claim the touch, and so to receive its further events.
    virtual bool ccTouchBegan(Touch* /*touch*/) { return false; }
    /// Called instead of `ccTouchBegan` if another delegate, which is a descendant of this node, has already swallowed the touch. Returns
    /// true to claim the touch as well: so a list can be dragged by its buttons.
    virtual bool ccTouchBeganBelow(Touch* /*touch*/) { return false; }
    virtual void ccTouchMoved(Touch* /*touch*/) {}
    virtual void ccTouchEnded(Touch* /*touch*/) {}
    virtual void ccTouchCancelled(Touch* /*touch*/) {}

    virtual void ccTouchesBegan(const std::vector<Touch*>& /*touches*/) {}
    virtual void ccTouchesMoved(const std::vector<Touch*>& /*touches*/) {}
    virtual void ccTouchesEnded(const std::vector<Touch*>& /*touches*/) {}
    virtual void ccTouchesCancelled(const std::vector<Touch*>& /*touches*/) {}

private:
    friend class TouchDispatcher;
    TouchDispatcher* m_dispatcher = nullptr;
};

/// Passes touches to the registered delegates. Lower priority numbers come first; among equals, the view drawn on top; within a view, the
/// delegate registered last. Delegates may be added, removed and destroyed during a call.
class TouchDispatcher {
public:
    TouchDispatcher();
    ~TouchDispatcher();

    /// Registering again changes priority and swallow flag. With an unchanged priority, the delegate keeps its place in the order.
    void addTargetedDelegate(TouchDelegate* delegate, int priority, bool swallows);
    /// Registers for the touches that no targeted delegate has swallowed.
    void addStandardDelegate(TouchDelegate* delegate, int priority);
    void removeDelegate(TouchDelegate* delegate);
    void removeAllDelegates();
    /// Lets a delegate receive a touch again that it had claimed before it left the running scene. Lists need this, because they may remove
    /// rows and add them again during a touch.
    void rejoin(TouchDelegate* delegate, const Touch* touch);
    /// Changes the priority of a delegate, which then counts as the one registered last. Does nothing if the priority is the same.
    void setPriority(int priority, TouchDelegate* delegate);
    bool isRegistered(const TouchDelegate* delegate) const;
    /// Sets whether delegates receive touches.
    void setDispatchEvents(bool enabled) { m_enabled = enabled; }
    bool isDispatchEvents() const { return m_enabled; }
    /// Returns whether a touch has begun so recently that it may still be a tap.
    bool isTapping() const;

    /// Marks a node as a view, or removes the mark. Delegates below a view are ordered together, by the view's place in the draw order.
    static void markView(Node* node, bool isView = true);

    void touchesBegan(const std::vector<std::pair<int, Point>>& touches);
    void touchesMoved(const std::vector<std::pair<int, Point>>& touches);
    void touchesEnded(const std::vector<std::pair<int, Point>>& touches);
    void touchesCancelled(const std::vector<std::pair<int, Point>>& touches);

private:
    enum class Phase { Moved, Ended, Cancelled };
    struct Handler;
    struct Contact;
    struct State;
    using Handlers = std::vector<std::shared_ptr<Handler>>;
    void add(TouchDelegate* delegate, int priority, bool targeted, bool swallows);
    Handlers ordered(bool targeted) const;
    void begin(Contact& contact, const Handlers& targeted);
    void follow(const std::vector<std::pair<int, Point>>& touches, Phase phase);
    void tellAll(const Handlers& handlers, const std::vector<std::shared_ptr<Contact>>& contacts,
                 void (TouchDelegate::*call)(const std::vector<Touch*>&));
    std::unique_ptr<State> m_state;
    bool m_enabled = true;
};

/// Returns whether a touch is inside the node's bounding box; false if the node has no parent. Does not check whether the node is visible.
bool isTouchInside(const Node* node, const Touch* touch);

}
