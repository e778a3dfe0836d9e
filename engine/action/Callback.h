#pragma once

#include <functional>

#include "engine/action/Actions.h"

namespace engine {

/// A stored call: target, method and optionally an argument object. Nodes run it as an action; dialogs, replies and downloads call
/// `execute`.
///
/// A callback keeps its target alive, unless made by `createWeak` or `weakCopy`. An action that a node stores and that calls the same node
/// needs one of these, or the node would never be freed.
class Callback : public InstantAction {
public:
    using Plain = void (Object::*)();
    using WithObject = void (Object::*)(Object*);
    using WithNode = void (Object::*)(Node*);

    template <class T, class U>
    static Callback* create(T* target, void (U::*method)()) {
        return make(target, true, static_cast<Plain>(method), nullptr, nullptr, nullptr);
    }
    template <class T, class U>
    static Callback* create(T* target, void (U::*method)(Object*), Object* object = nullptr) {
        return make(target, true, nullptr, static_cast<WithObject>(method), nullptr, object);
    }
    /// Creates a callback whose method receives the node on which the action runs.
    template <class T, class U>
    static Callback* create(T* target, void (U::*method)(Node*)) {
        return make(target, true, nullptr, nullptr, static_cast<WithNode>(method), nullptr);
    }
    /// Creates a callback that does not keep its target alive. Once the target is destroyed, the callback does nothing.
    template <class T, class U>
    static Callback* createWeak(T* target, void (U::*method)()) {
        return make(target, false, static_cast<Plain>(method), nullptr, nullptr, nullptr);
    }
    /// Creates a callback that calls a function. If `target` is given, the callback keeps it alive.
    static Callback* create(std::function<void(Object*)> function, Object* target = nullptr);

    /// Returns a copy that does not keep the target alive. Use it if the target stores the callback. Not for functions: a function would
    /// run even after the target is destroyed.
    Callback* weakCopy() const;

    /// Calls the method or function now. The callback, its target and its argument stay alive until the call returns.
    void execute();
    void perform() override { execute(); }
    void setObject(Object* object) { m_object = object; }
    /// Returns the target of the call, null if it has been destroyed.
    Object* getCallTarget() const { return m_callee; }
    Action* clone() const override;

private:
    static Callback* make(Object* target, bool keep, Plain, WithObject, WithNode, Object* object);
    Callback() = default;
    ~Callback() override;

    Weak<Object> m_callee;
    Ref<Object> m_kept;
    Plain m_plain = nullptr;
    WithObject m_withObject = nullptr;
    WithNode m_withNode = nullptr;
    std::function<void(Object*)> m_function;
    Ref<Object> m_object;
};

}
