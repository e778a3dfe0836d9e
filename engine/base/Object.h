#pragma once

#include <atomic>
#include <cstddef>
#include <string>
#include <type_traits>
#include <utility>

namespace engine {

/// Root of everything that is shared by counting: a new object starts with one owner.
///
/// Counted objects may also be members, map values and copies. A copy counts for itself, assignment
/// leaves the count alone, and balanced retain and release never delete an object that nobody made with `new`.
class Object {
public:
    Object();
    Object(const Object&);
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    /// One more owner. Counts are atomic: workers may hold an object, all else belongs to the main thread.
    void retain() const;
    /// One owner less; the last one deletes the object at once.
    void release() const;
    /// Hands the caller's ownership to the frame's pool, which lets go after drawing.
    Object* autorelease();
    int retainCount() const { return m_count.load(std::memory_order_relaxed); }

    /// Called once a frame for objects that asked the scheduler for updates.
    virtual void update(float /*seconds*/) {}

private:
    template <class T>
    friend class Weak;
    struct Anchor;
    static Anchor* anchorOf(const Object* object);
    static Anchor* share(Anchor* anchor);
    static void letGo(Anchor* anchor);
    static Object* alive(const Anchor* anchor);

    mutable std::atomic<int> m_count{1};
    mutable std::atomic<Anchor*> m_anchor{nullptr};
};

/// Holds objects that were handed over during this frame and releases them after drawing.
class FramePool {
public:
    static FramePool& shared();
    void add(Object* object);
    /// Releases everything, also what arrives meanwhile.
    void drain();
    std::size_t size() const;
};

/// Retains what it points at. Members of this kind accept incomplete types: only assigning needs the whole class.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : m_object(object), m_counted(object) { hold(); }
    Ref(const Ref& other) : m_object(other.m_object), m_counted(other.m_counted) { hold(); }
    Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)), m_counted(std::exchange(other.m_counted, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : m_object(other.m_object), m_counted(other.m_counted) {
        hold();
    }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(Ref<U>&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)), m_counted(std::exchange(other.m_counted, nullptr)) {}
    ~Ref() {
        if (m_counted) m_counted->release();
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(m_object, other.m_object);
        std::swap(m_counted, other.m_counted);
        return *this;
    }

    T* get() const { return m_object; }
    operator T*() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }

private:
    template <class U>
    friend class Ref;
    void hold() const {
        if (m_counted) m_counted->retain();
    }
    T* m_object = nullptr;
    const Object* m_counted = nullptr;  // the same object; releasing it needs no definition of T
};

/// Points at an object without keeping it alive; null from the moment it starts to die. Whoever registers targets
/// that it does not own (timers, observers, touch and button handlers) holds them so.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) : m_anchor(Object::anchorOf(object)), m_object(object) {}
    Weak(const Weak& other) : m_anchor(Object::share(other.m_anchor)), m_object(other.m_object) {}
    Weak(Weak&& other) noexcept : m_anchor(std::exchange(other.m_anchor, nullptr)), m_object(other.m_object) {}
    ~Weak() { Object::letGo(m_anchor); }
    Weak& operator=(Weak other) noexcept {
        std::swap(m_anchor, other.m_anchor);
        std::swap(m_object, other.m_object);
        return *this;
    }
    T* get() const { return Object::alive(m_anchor) ? m_object : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }

private:
    Object::Anchor* m_anchor = nullptr;
    T* m_object = nullptr;
};

/// Takes over the first ownership of an object made with `new`, without counting it twice.
template <class T>
Ref<T> adopt(T* object) {
    Ref<T> ref(object);
    if (object) object->release();
    return ref;
}

/// The second half of every `create`: runs `init` and hands the object to the frame's pool; null when `init` fails.
template <class T, class... Args>
T* initialised(T* object, Args&&... args) {
    if (object->init(std::forward<Args>(args)...)) {
        object->autorelease();
        return object;
    }
    object->release();
    return nullptr;
}

/// Living objects by class, for tests that look for what stayed behind. Counts only in test builds.
namespace living {
/// Number of living objects; 0 where counting is compiled out.
int count();
/// One line a class, "count name", of what lives now; most first.
std::string report();
}

}
