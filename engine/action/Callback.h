#pragma once

#include <functional>

#include "engine/action/Actions.h"

namespace engine {

/// A call put into an object: target, method and perhaps an object to hand over. Runs inside actions and, by
/// `execute`, on its own: dialogs, network answers and downloads keep one. It keeps its target alive, unless
/// made by `createWeak`, for a node that stores an action calling itself.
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
    /// The method gets the node on which the action runs.
    template <class T, class U>
    static Callback* create(T* target, void (U::*method)(Node*)) {
        return make(target, true, nullptr, nullptr, static_cast<WithNode>(method), nullptr);
    }
    /// Keeps nothing alive; the caller sees to it that the target lives, as with an action on the target itself.
    template <class T, class U>
    static Callback* createWeak(T* target, void (U::*method)()) {
        return make(target, false, static_cast<Plain>(method), nullptr, nullptr, nullptr);
    }
    /// Runs any function; `target` is kept alive with it and may be null.
    static Callback* create(std::function<void(Object*)> function, Object* target = nullptr);

    /// A copy that does not keep the target alive, for handlers that belong to the target's own view.
    Callback* weakCopy() const;

    /// Calls now. The callback, its target and its object live until the call returns.
    void execute();
    void perform() override { execute(); }
    void setObject(Object* object) { m_object = object; }
    /// The object that is called, to find a waiting callback by.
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
