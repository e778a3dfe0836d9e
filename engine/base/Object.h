#pragma once

#include <atomic>
#include <cstddef>
#include <string>
#include <type_traits>
#include <utility>

namespace engine {

/// Base class of everything that is reference-counted. A new object starts with one owner.
///
/// Objects need not be created with `new`: they may also be members or map values. Balanced calls of `retain` and `release` never delete
/// these. A copy starts with its own count, and an assignment does not change the count.
class Object {
public:
    Object();
    Object(const Object&);
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    /// Adds an owner. Counts are atomic, so worker threads may hold an object. Only one thread at a time may do anything else with it.
    void retain() const;
    /// Removes an owner. The object is deleted at once if none is left.
    void release() const;
    /// Passes the caller's ownership to the frame's pool, which releases the object after drawing.
    Object* autorelease();
    int retainCount() const { return m_count.load(std::memory_order_relaxed); }

    /// Called each frame while updates are scheduled and not paused.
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

/// Holds the objects on which `autorelease` was called, and releases them after the next drawing.
class FramePool {
public:
    static FramePool& shared();
    void add(Object* object);
    /// Releases all objects, including those that are added meanwhile.
    void drain();
    std::size_t size() const;
};

/// Pointer that keeps its object alive. A member can be declared with a forward-declared class; storing a pointer in it needs the class's
/// definition.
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
    const Object* m_counted = nullptr;  // `m_object` as its base class, so that it can be released where T is incomplete
};

/// Pointer that does not keep its object alive, and becomes null when the object is destroyed. Timers, observers and the handlers of
/// controls hold their targets in this way.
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

/// Returns a `Ref` that is the only owner of an object that was just created with `new`.
template <class T>
Ref<T> adopt(T* object) {
    Ref<T> ref(object);
    if (object) object->release();
    return ref;
}

/// Completes a `create` function: calls `init` with these arguments, then passes the object to the frame's pool and returns it. If `init`
/// fails, deletes the object and returns null.
template <class T, class... Args>
T* initialised(T* object, Args&&... args) {
    if (object->init(std::forward<Args>(args)...)) {
        object->autorelease();
        return object;
    }
    object->release();
    return nullptr;
}

/// Counts living objects by class, so that tests can find leaks. Only test builds count.
namespace living {
/// Returns the number of living objects; 0 in builds that do not count them.
int count();
/// Returns one line for each class with living objects, as "count name", the highest count first.
std::string report();
}

}
