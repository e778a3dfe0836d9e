#pragma once

#include "engine/base/Object.h"

namespace engine {

/// Pointer to an interface; does not keep the implementing object alive. If that object is derived from `Object`, the pointer becomes null
/// when the object is destroyed.
template <class T>
class Listener {
public:
    Listener(T* listener = nullptr) : m_listener(listener), m_object(dynamic_cast<Object*>(listener)), m_isObject(m_object) {}
    T* get() const { return m_isObject && !m_object ? nullptr : m_listener; }
    /// Calls `call` with the listener, if there is one. A listener that is an `Object` stays alive meanwhile.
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
