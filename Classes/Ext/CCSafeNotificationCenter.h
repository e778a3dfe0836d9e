#pragma once

#include <list>
#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Informs screens and other objects of changes. Each kind of change has a notification with its own name. Objects register a method as the
/// observer of a notification. Registering does not keep the object alive.
class CCSafeNotificationCenter {
public:
    using Method = void (Object::*)(Object* object);

    static CCSafeNotificationCenter* sharedNotificationCenter();
    static void purgeNotificationCenter();

    /// Registers an observer of the notification `name`. Does nothing if `target` already observes it. With `filter`, the observer receives
    /// only notifications that carry this object or none.
    template <class T, class U>
    void addObserver(T* target, void (U::*method)(Object*), const std::string& name, Object* filter = nullptr) {
        add(target, static_cast<Method>(method), name, filter);
    }
    void removeObserver(Object* target, const std::string& name);
    /// Removes the target as an observer of all notifications.
    void removeAllObservers(Object* target);
    /// Calls the observers of the notification `name`, in the order of their registration, and passes `object` to them. If `object` is
    /// null, each observer receives the `filter` with which it was registered.
    void postNotification(const std::string& name, Object* object = nullptr);
    bool observerExisted(Object* target, const std::string& name) const;
    /// Returns how many notifications have been posted, including those without observers.
    unsigned getPostCount() const { return m_postCount; }

private:
    struct Observer {
        Weak<Object> target;
        Method method;
        Ref<Object> filter;
    };
    void add(Object* target, Method method, const std::string& name, Object* filter);
    std::map<std::string, std::list<Observer>> m_observers;
    int m_posting = 0;
    unsigned m_postCount = 0;
};

}
