/*
 * Keeps a list of observers for each notification name and calls them when it is posted. Observers
 * may add or remove themselves or others, and post further notifications, while they are being
 * called. For this, `m_posting` counts the nested posts, and removed entries are only cleared
 * until the outermost post erases them.
 */
#include "Classes/Ext/CCSafeNotificationCenter.h"

#include <set>

namespace game {

namespace {
CCSafeNotificationCenter* s_center = nullptr;
/// Names of notifications whose lists of observers contain cleared entries. These entries are erased once no notification is being posted.
std::set<std::string> s_namesWithGaps;
}

// Creates the center on first use. After a purge, earlier pointers are invalid, and the next call
// creates a center without observers.
CCSafeNotificationCenter* CCSafeNotificationCenter::sharedNotificationCenter() {
    if (!s_center) s_center = new CCSafeNotificationCenter;
    return s_center;
}

void CCSafeNotificationCenter::purgeNotificationCenter() {
    delete s_center;
    s_center = nullptr;
}

// To change the method or filter of an observer, remove it first. An observer added during a post
// of the same name goes to the end of the list and is still reached by that post.
void CCSafeNotificationCenter::add(Object* target, Method method, const std::string& name, Object* filter) {
    if (observerExisted(target, name)) return;
    m_observers[name].push_back({target, method, filter});
}

bool CCSafeNotificationCenter::observerExisted(Object* target, const std::string& name) const {
    auto found = m_observers.find(name);
    if (found == m_observers.end()) return false;
    for (const Observer& observer : found->second)
        if (observer.target == target) return true;
    return false;
}

// While a notification is being posted, this function only clears entries of the list. Erasing them would break the loop in
// `postNotification`.
void CCSafeNotificationCenter::removeObserver(Object* target, const std::string& name) {
    auto found = m_observers.find(name);
    if (found == m_observers.end() || !target) return;
    for (auto it = found->second.begin(); it != found->second.end(); ++it) {
        if (it->target != target) continue;
        it->target = nullptr;
        if (m_posting)
            s_namesWithGaps.insert(name);
        else
            found->second.erase(it);
        // `add` allows one entry per target, so the search can end here. It must, because `it` is
        // invalid after `erase`.
        return;
    }
}

void CCSafeNotificationCenter::removeAllObservers(Object* target) {
    for (auto& entry : m_observers) removeObserver(target, entry.first);
}

void CCSafeNotificationCenter::postNotification(const std::string& name, Object* object) {
    ++m_postCount;
    auto found = m_observers.find(name);
    if (found == m_observers.end()) return;
    std::list<Observer>& observers = found->second;
    // Keeps the object alive even if an observer drops the last other reference.
    Ref<Object> payload = object;
    ++m_posting;
    bool hasGaps = false;
    for (auto it = observers.begin(); it != observers.end(); ++it) {
        // Also notices targets that were destroyed without being removed.
        hasGaps = hasGaps || !it->target;
        if (!it->target) continue;
        if (it->filter && object && it->filter != object) continue;
        // Holds the target during the call, as its method may release it.
        Ref<Object> target = it->target.get();
        Ref<Object> handed = object ? payload : it->filter;
        Method method = it->method;
        (target.get()->*method)(handed);
    }
    if (hasGaps) s_namesWithGaps.insert(found->first);
    // An outer post may still be walking through one of these lists, so only the outermost one
    // erases entries.
    if (--m_posting > 0) return;
    for (const std::string& each : std::exchange(s_namesWithGaps, {}))
        m_observers[each].remove_if([](const Observer& observer) { return !observer.target; });
}

}
