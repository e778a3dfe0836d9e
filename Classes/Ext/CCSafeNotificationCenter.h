#pragma once

#include <list>
#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

/// Tells screens by name that something has changed. Targets are not kept alive between posts, only while they are called.
class CCSafeNotificationCenter {
public:
    using Method = void (Object::*)(Object* object);

    static CCSafeNotificationCenter* sharedNotificationCenter();
    static void purgeNotificationCenter();

    /// A second registration of the same target and name is ignored. With a filter, only posts of that object or of
    /// none are heard.
    template <class T, class U>
    void addObserver(T* target, void (U::*method)(Object*), const std::string& name, Object* filter = nullptr) {
        add(target, static_cast<Method>(method), name, filter);
    }
    void removeObserver(Object* target, const std::string& name);
    /// Every name of this target.
    void removeAllObservers(Object* target);
    /// Calls the observers in the order of registration; those without an object get their own filter.
    void postNotification(const std::string& name, Object* object = nullptr);
    bool observerExisted(Object* target, const std::string& name) const;

private:
    struct Observer {
        Weak<Object> target;
        Method method;
        Ref<Object> filter;
    };
    void add(Object* target, Method method, const std::string& name, Object* filter);
    std::map<std::string, std::list<Observer>> m_observers;
    int m_posting = 0;
};

}
