/*
 * Stores the handlers of a control, passes events to them and decides which touches the control
 * may claim. While the control is in the running scene with touches enabled, it is registered at
 * the touch dispatcher; entering, leaving and the touch setters keep that registration in step. A
 * change of the enabled or highlighted flag ends in stateChanged(), where a subclass can update
 * its appearance.
 */
#include "engine/control/Control.h"

#include <algorithm>

#include "engine/render/Renderer.h"
#include "engine/run/Director.h"

namespace engine {

namespace {
TouchDispatcher* dispatcher() { return Director::getInstance()->getTouchDispatcher(); }
}

Control::Control() {
    setAnchorPoint(Point(0.5f, 0.5f));
    setCascade(true);
}

Control::~Control() = default;

void Control::onEnter() {
    // At equal priority, the control that registered last receives touches first. So register before the children do: a button inside this
    // control then comes before the control itself.
    if (m_touchEnabled) dispatcher()->addTargetedDelegate(this, m_touchPriority, true);
    Node::onEnter();
}

void Control::onExit() {
    dispatcher()->removeDelegate(this);
    Node::onExit();
}

void Control::addHandler(Object* target, ControlMethod method, unsigned events) {
    if (!target || !method) return;
    // Views add their handlers again each time they enter the scene. Merge equal handlers, so that an event calls each only once.
    for (Handler& handler : m_handlers) {
        if (handler.target.get() == target && handler.method == method) {
            handler.events |= events;
            return;
        }
    }
    m_handlers.push_back({target, method, events});
}

// Clears bits first and erases afterwards, so a handler for events 32 | 64 survives the removal of
// 32 and still listens to 64. Handlers whose target no longer exists are dropped on the same pass.
void Control::removeTarget(Object* target, unsigned events) {
    for (Handler& handler : m_handlers) {
        if (!target || handler.target.get() == target) handler.events &= ~events;
    }
    m_handlers.erase(std::remove_if(m_handlers.begin(), m_handlers.end(), [](const Handler& h) { return !h.events || !h.target.get(); }),
                     m_handlers.end());
}

bool Control::hasHandler(unsigned events) const {
    return std::any_of(m_handlers.begin(), m_handlers.end(), [&](const Handler& h) { return (h.events & events) && h.target.get(); });
}

void Control::sendActionsForControlEvents(unsigned events) {
    Ref<Control> sender(this);
    // Iterate over a copy, because a handler may add or remove handlers and so invalidate
    // iterators into m_handlers. Each entry is looked up again before its call: one that an
    // earlier handler removed is skipped, and one added meanwhile waits for the next event.
    const std::vector<Handler> handlers = m_handlers;
    for (const Handler& handler : handlers) {
        Ref<Object> target(handler.target.get());
        bool listens = std::any_of(m_handlers.begin(), m_handlers.end(), [&](const Handler& h) {
            return target && h.target.get() == target && h.method == handler.method && (h.events & events);
        });
        if (listens) (target.get()->*handler.method)(this, static_cast<ControlEvent>(handler.events & events));
    }
}

void Control::setEnabled(bool enabled) {
    if (m_enabled == enabled) return;
    m_enabled = enabled;
    // Set the flag directly: setHighlighted() would call stateChanged() a second time.
    if (!enabled) m_highlighted = false;
    stateChanged();
}

void Control::setHighlighted(bool highlighted) {
    if (m_highlighted == highlighted) return;
    m_highlighted = highlighted;
    stateChanged();
}

ControlState Control::getState() const {
    if (!isEnabled()) return ControlStateDisabled;
    if (m_highlighted) return ControlStateHighlighted;
    return ControlStateNormal;
}

void Control::setTouchPriority(int priority) {
    if (m_touchPriority == priority) return;
    m_touchPriority = priority;
    // Outside the scene nothing is registered, and onEnter() will use the stored priority.
    if (isRunning() && m_touchEnabled) dispatcher()->setPriority(priority, this);
}

void Control::setTouchEnabled(bool enabled) {
    if (m_touchEnabled == enabled) return;
    m_touchEnabled = enabled;
    if (!isRunning()) return;
    if (enabled)
        dispatcher()->addTargetedDelegate(this, m_touchPriority, true);
    else
        dispatcher()->removeDelegate(this);
}

bool Control::isTouchInside(const Touch* touch) const { return engine::isTouchInside(this, touch); }

bool Control::canTakeTouch(const Touch* touch) const {
    return isEnabled() && m_touchEnabled && isShown() && isTouchInside(touch) && Renderer::isInsideClips(this, touch->getLocation());
}

}
