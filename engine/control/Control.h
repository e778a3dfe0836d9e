#pragma once

#include <vector>

#include "engine/scene/Layer.h"

namespace engine {

/// Events of a control; can be combined into a mask.
enum ControlEvent : unsigned {
    ControlEventTouchDown = 1,
    ControlEventTouchDragInside = 2,
    ControlEventTouchDragOutside = 4,
    ControlEventTouchDragEnter = 8,
    ControlEventTouchDragExit = 16,
    ControlEventTouchUpInside = 32,
    ControlEventTouchUpOutside = 64,
    ControlEventTouchCancel = 128,
    ControlEventValueChanged = 256,
};

/// Method that handles events; `sender` is the control.
using ControlMethod = void (Object::*)(Object* sender, ControlEvent event);

/// States for which a button can have its own title, colour and background. `ControlStateSelected` never occurs.
enum ControlState : unsigned {
    ControlStateNormal = 1,
    ControlStateHighlighted = 2,
    ControlStateDisabled = 4,
    ControlStateSelected = 8,
};

/// Base class of buttons, sliders, switches and edit boxes. A control has touch priority 1 by default, and swallows the touches that it
/// claims. A control that is disabled, hidden, below a hidden ancestor or outside the clipping rectangle around it claims no touches. The
/// targets of its handlers are not kept alive.
class Control : public Node, public TouchDelegate {
public:
    Control();
    ~Control() override;

    template <class T, class U>
    void addTarget(T* target, void (U::*method)(Object*, ControlEvent), unsigned events) {
        addHandler(target, static_cast<ControlMethod>(method), events);
    }
    void addHandler(Object* target, ControlMethod method, unsigned events);
    /// Removes the handlers for these events that belong to `target`; null stands for all targets.
    void removeTarget(Object* target, unsigned events = ~0u);
    bool hasHandler(unsigned events = ~0u) const;
    /// Calls the handlers of these events. Sender and targets stay alive until the handlers return.
    void sendActionsForControlEvents(unsigned events);

    virtual void setEnabled(bool enabled);
    virtual bool isEnabled() const { return m_enabled; }
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return m_highlighted; }
    ControlState getState() const;
    void setTouchPriority(int priority);
    int getTouchPriority() const { return m_touchPriority; }
    /// Sets whether the control receives touches. Its appearance does not change.
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return m_touchEnabled; }
    bool isTouchInside(const Touch* touch) const;

    void onEnter() override;
    void onExit() override;

protected:
    /// Returns whether the control can claim this touch now.
    virtual bool canTakeTouch(const Touch* touch) const;
    /// Called when the control is enabled or disabled, and when its highlight changes.
    virtual void stateChanged() {}

private:
    struct Handler {
        Weak<Object> target;
        ControlMethod method;
        unsigned events;
    };
    std::vector<Handler> m_handlers;
    int m_touchPriority = 1;
    bool m_enabled = true, m_highlighted = false, m_touchEnabled = true;
};

}
