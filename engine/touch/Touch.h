#pragma once

#include <memory>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;
class TouchDispatcher;

/// One finger on the glass, in window points.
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

/// Hears touches, one by one (targeted) or all at once. A plain interface without a count of its own:
/// the dispatcher keeps the node behind it alive during a call.
class TouchDelegate {
public:
    virtual ~TouchDelegate();
    /// True claims the touch: only claimers hear what becomes of it.
    virtual bool ccTouchBegan(Touch* /*touch*/) { return false; }
    /// Asked instead when a handler below this one's node has swallowed the touch. True follows it all the same: lists
    /// can be dragged by their buttons.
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

/// Hands touches to those who registered: lower priority first; among equals the view drawn on top, and inside
/// one view the latest registered. Handlers may come, go and die during a dispatch.
class TouchDispatcher {
public:
    TouchDispatcher();
    ~TouchDispatcher();

    /// Registering again changes priority and swallow flag; the same priority keeps the place.
    void addTargetedDelegate(TouchDelegate* delegate, int priority, bool swallows);
    /// Hears what no targeted handler swallowed.
    void addStandardDelegate(TouchDelegate* delegate, int priority);
    void removeDelegate(TouchDelegate* delegate);
    void removeAllDelegates();
    /// Claims a touch that it had claimed before it left the stage: lists take their rows out and in again.
    void rejoin(TouchDelegate* delegate, const Touch* touch);
    /// A different priority registers anew, as the latest; the same does nothing.
    void setPriority(int priority, TouchDelegate* delegate);
    bool isRegistered(const TouchDelegate* delegate) const;
    /// Off: nobody hears anything.
    void setDispatchEvents(bool enabled) { m_enabled = enabled; }
    bool isDispatchEvents() const { return m_enabled; }
    /// A finger has just come down, and may lift again in a moment.
    bool isTapping() const;

    /// A view's own node: handlers below it rank together, by where the view is drawn.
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

/// Node and parent exist and the node's bounding box, in the parent's space, holds the touch.
/// Whether the node is visible is the caller's question.
bool isTouchInside(const Node* node, const Touch* touch);

}
