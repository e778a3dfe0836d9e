#pragma once

#include "engine/base/Object.h"

namespace engine {

/// Points at a plain interface without keeping it alive. When an object stands behind it, the pointer is null from the
/// moment that object starts to die.
template <class T>
class Listener {
public:
    Listener(T* listener = nullptr) : m_listener(listener), m_object(dynamic_cast<Object*>(listener)), m_isObject(m_object) {}
    T* get() const { return m_isObject && !m_object ? nullptr : m_listener; }
    /// Calls the listener, if there is one, and keeps it alive meanwhile.
    template <class Call>
    void tell(Call call) const {
        T* listener = get();
        Ref<Object> held(m_object.get());
        if (listener) call(*listener);
    }

private:
    T* m_listener;
    Weak<Object> m_object;
    bool m_isObject;
};

}
