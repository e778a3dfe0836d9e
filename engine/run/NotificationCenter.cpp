/*
 * Calls the methods that objects have registered for a name when a notification of that name is
 * posted. Observers refer weakly to their targets, and entries of destroyed targets stay until a
 * removal drops them too. Posting works on a copy of the matching entries, so called methods may
 * change the list.
 */
#include "engine/run/NotificationCenter.h"

#include <algorithm>

namespace engine {

// The instance is never destroyed, because objects that are destroyed at the end of the process may still remove themselves from it.
NotificationCenter* NotificationCenter::shared() {
    static auto* center = new NotificationCenter;
    return center;
}

void NotificationCenter::add(Object* target, Method method, const std::string& name) {
    for (const Observer& observer : m_observers)
        if (observer.target.get() == target && observer.name == name) return;
    m_observers.push_back({target, method, name, ++m_added});
}

void NotificationCenter::removeObserver(Object* target, const std::string& name) {
    auto isMeant = [&](const Observer& observer) { return !observer.target || (observer.target.get() == target && observer.name == name); };
    m_observers.erase(std::remove_if(m_observers.begin(), m_observers.end(), isMeant), m_observers.end());
}

void NotificationCenter::removeAllObservers(Object* target) {
    auto isMeant = [&](const Observer& observer) { return !observer.target || observer.target.get() == target; };
    m_observers.erase(std::remove_if(m_observers.begin(), m_observers.end(), isMeant), m_observers.end());
}

void NotificationCenter::postNotification(const std::string& name, Object* payload) {
    // Holds the payload for the whole loop, in case one of the methods releases it.
    Ref<Object> kept = payload;
    std::vector<Observer> order;
    for (const Observer& observer : m_observers)
        if (observer.name == name) order.push_back(observer);
    for (const Observer& observer : order) {
        // The number tells registrations apart: if observer 3 is removed and added again
        // meanwhile, it has a new number and waits for the next post.
        bool present = std::any_of(m_observers.begin(), m_observers.end(), [&](const Observer& o) { return o.number == observer.number; });
        Ref<Object> target = observer.target.get();
        if (present && target) (target.get()->*observer.method)(payload);
    }
}

}
