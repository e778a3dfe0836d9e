#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

/// Notifications of the engine itself, such as "event_come_to_foreground". The game has its own notification centre.
///
/// Targets are not kept alive, except while they are called.
class NotificationCenter {
public:
    using Method = void (Object::*)(Object* payload);
    static NotificationCenter* shared();
    /// Registers a method for the notifications of this name. Has no effect if the target already observes the name.
    template <class T>
    void addObserver(T* target, void (T::*method)(Object*), const std::string& name) {
        add(target, static_cast<Method>(method), name);
    }
    void removeObserver(Object* target, const std::string& name);
    void removeAllObservers(Object* target);
    void postNotification(const std::string& name, Object* payload = nullptr);

private:
    struct Observer {
        Weak<Object> target;
        Method method;
        std::string name;
        unsigned number;
    };
    void add(Object* target, Method method, const std::string& name);
    std::vector<Observer> m_observers;
    unsigned m_added = 0;
};

}
