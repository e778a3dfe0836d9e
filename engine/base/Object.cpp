/*
 * Implements reference counting, the shared block behind `Weak`, the pool for delayed releases,
 * and the optional register of living objects. The first `Weak` to an object creates its `Anchor`;
 * the object and its `Weak` pointers each hold one use, and whoever gives up the last use deletes
 * the block. Destruction clears the pointer in the anchor, which is how a `Weak` learns that its
 * object is gone.
 */
#include "engine/base/Object.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <mutex>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <vector>

namespace engine {

/// Data that an object shares with its `Weak` pointers. It exists until the object and all these pointers are gone.
struct Object::Anchor {
    // The first use belongs to the object itself and is given up in its destructor.
    std::atomic<int> users{1};
    std::atomic<Object*> object;
    explicit Anchor(Object* o) : object(o) {}
};

namespace {
// Reference count that an object gets when its destruction begins. It is so high that `retain` and `release` in the destructor cannot
// delete the object again.
constexpr int dying = 1 << 30;

#ifdef COUNT_LIVING
std::mutex s_livingMutex;
std::unordered_map<const Object*, int>& livingObjects() {
    // Never deleted, so objects destroyed during program exit can still remove themselves.
    static auto* objects = new std::unordered_map<const Object*, int>;
    return *objects;
}
#endif
}

Object::Object() {
#ifdef COUNT_LIVING
    std::lock_guard<std::mutex> lock(s_livingMutex);
    livingObjects()[this] = 1;
#endif
}

// Delegating leaves the copy with a count of 1 and no anchor, so weak pointers to the source do
// not follow the copy.
Object::Object(const Object&) : Object() {}

Object::~Object() {
    // Members and map values are destroyed without a final `release`, so the anchor may still
    // point here.
    if (Anchor* anchor = m_anchor.exchange(nullptr)) {
        anchor->object = nullptr;
        letGo(anchor);
    }
#ifdef COUNT_LIVING
    std::lock_guard<std::mutex> lock(s_livingMutex);
    livingObjects().erase(this);
#endif
}

void Object::retain() const { m_count.fetch_add(1, std::memory_order_relaxed); }

void Object::release() const {
    // `fetch_sub` returns the old count, so 1 means that the last owner has gone.
    if (m_count.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    m_count.store(dying, std::memory_order_relaxed);
    // Cleared before `delete`, so that weak pointers already read null while destructors of
    // derived classes run.
    if (Anchor* anchor = m_anchor.load()) anchor->object = nullptr;
    delete this;
}

Object* Object::autorelease() {
    FramePool::shared().add(this);
    return this;
}

Object::Anchor* Object::anchorOf(const Object* object) {
    if (!object) return nullptr;
    Anchor* anchor = object->m_anchor.load();
    if (!anchor) {
        // Half of `dying` leaves room for retains and releases during destruction. A `Weak` made
        // in that phase gets an anchor that is null from the start.
        auto* fresh = new Anchor(object->m_count.load() >= dying / 2 ? nullptr : const_cast<Object*>(object));
        // If another thread stored its anchor first, the exchange fails and loads that one into
        // `anchor`; the unused `fresh` is deleted.
        if (object->m_anchor.compare_exchange_strong(anchor, fresh))
            anchor = fresh;
        else
            delete fresh;
    }
    anchor->users.fetch_add(1);
    return anchor;
}

Object::Anchor* Object::share(Anchor* anchor) {
    if (anchor) anchor->users.fetch_add(1);
    return anchor;
}

void Object::letGo(Anchor* anchor) {
    if (anchor && anchor->users.fetch_sub(1) == 1) delete anchor;
}

Object* Object::alive(const Anchor* anchor) { return anchor ? anchor->object.load() : nullptr; }

namespace {
struct Pool {
    std::mutex mutex;
    std::vector<Object*> objects;
};
Pool& pool() {
    static auto* p = new Pool;
    return *p;
}
}

FramePool& FramePool::shared() {
    static FramePool instance;
    return instance;
}

void FramePool::add(Object* object) {
    std::lock_guard<std::mutex> lock(pool().mutex);
    pool().objects.push_back(object);
}

void FramePool::drain() {
    std::vector<Object*> batch;
    for (;;) {
        {
            std::lock_guard<std::mutex> lock(pool().mutex);
            // Swapping the list out lets the releases run without the lock. A destructor that
            // calls `autorelease` would otherwise lock the same mutex twice. The loop then picks
            // up what was added.
            batch.swap(pool().objects);
        }
        if (batch.empty()) return;
        for (Object* object : batch) object->release();
        batch.clear();
    }
}

std::size_t FramePool::size() const {
    std::lock_guard<std::mutex> lock(pool().mutex);
    return pool().objects.size();
}

namespace living {

int count() {
#ifdef COUNT_LIVING
    std::lock_guard<std::mutex> lock(s_livingMutex);
    return static_cast<int>(livingObjects().size());
#else
    return 0;
#endif
}

std::string report() {
    std::string lines;
#ifdef COUNT_LIVING
    std::unordered_map<std::type_index, int> kinds;
    {
        std::lock_guard<std::mutex> lock(s_livingMutex);
        for (auto& entry : livingObjects()) ++kinds[typeid(*entry.first)];
    }
    // Classes of different files may have the same name.
    std::map<std::string, int> counts;
    for (const auto& [type, count] : kinds) {
        int status = 0;
        char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
        counts[status == 0 ? name : type.name()] += count;
        std::free(name);
    }
    std::vector<std::pair<int, std::string>> sorted;
    for (auto& entry : counts) sorted.emplace_back(entry.second, entry.first);
    // Reverse iterators give descending order: by count, then by name.
    std::sort(sorted.rbegin(), sorted.rend());
    for (auto& entry : sorted) lines += std::to_string(entry.first) + " " + entry.second + "\n";
#endif
    return lines;
}

}

}
