#pragma once

#include <vector>

#include "engine/scene/Layer.h"

namespace engine {

/// What a control reports; the numbers combine into a mask.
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

/// A handler's method; gets the control that was used.
using ControlMethod = void (Object::*)(Object* sender, ControlEvent event);

/// Looks of a control; each may have its own title, colours and background.
enum ControlState : unsigned {
    ControlStateNormal = 1,
    ControlStateHighlighted = 2,
    ControlStateDisabled = 4,
    ControlStateSelected = 8,
};

/// Base of everything that is pressed or dragged: priority 1, swallows what it claims, and takes no touch when
/// disabled, hidden, under a hidden ancestor or outside the clipping rectangle of its list. Targets are not kept alive.
class Control : public Node, public TouchDelegate {
public:
    Control();
    ~Control() override;

    template <class T, class U>
    void addTarget(T* target, void (U::*method)(Object*, ControlEvent), unsigned events) {
        addHandler(target, static_cast<ControlMethod>(method), events);
    }
    void addHandler(Object* target, ControlMethod method, unsigned events);
    /// Null removes every handler for these events.
    void removeTarget(Object* target, unsigned events = ~0u);
    bool hasHandler(unsigned events = ~0u) const;
    /// Tells the handlers; sender and targets live until they return.
    void sendActionsForControlEvents(unsigned events);

    virtual void setEnabled(bool enabled);
    virtual bool isEnabled() const { return m_enabled; }
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return m_highlighted; }
    /// The look that counts now.
    ControlState getState() const;
    void setTouchPriority(int priority);
    int getTouchPriority() const { return m_touchPriority; }
    /// Off: no touches at all, while the look stays.
    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return m_touchEnabled; }
    bool isTouchInside(const Touch* touch) const;

    void onEnter() override;
    void onExit() override;

protected:
    /// Whether a touch can be claimed now.
    virtual bool canTakeTouch(const Touch* touch) const;
    /// The look has changed.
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
