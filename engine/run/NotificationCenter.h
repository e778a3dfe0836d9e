#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

/// The engine's own announcements, such as "event_come_to_foreground"; the game keeps a centre of its own.
///
/// Targets are not kept alive, except while they are called.
class NotificationCenter {
public:
    using Method = void (Object::*)(Object* payload);
    static NotificationCenter* shared();
    /// The same target and name again is ignored.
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
