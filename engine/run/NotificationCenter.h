#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

/// The engine's own announcements, such as "event_come_to_foreground"; the game keeps a centre of its own.
class NotificationCenter {
public:
    using Method = void (Object::*)(Object* payload);
    static NotificationCenter* shared();
    template <class T>
    void addObserver(T* target, void (T::*method)(Object*), const std::string& name) {
        add(target, static_cast<Method>(method), name);
    }
    void removeObserver(Object* target, const std::string& name);
    void postNotification(const std::string& name, Object* payload = nullptr);

private:
    struct Observer {
        Object* target;
        Method method;
        std::string name;
    };
    void add(Object* target, Method method, const std::string& name);
    std::vector<Observer> m_observers;
};

}
