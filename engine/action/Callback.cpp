/*
 * Builds stored calls and runs them. The factories end in `make`, which records the target weakly
 * and adds a strong reference on request; `execute` then runs the stored function or whichever
 * method pointer is set.
 */
#include "engine/action/Callback.h"

#include "engine/scene/Node.h"

namespace engine {

Callback::~Callback() = default;

Callback* Callback::make(Object* target, bool keep, Plain plain, WithObject withObject, WithNode withNode, Object* object) {
    auto* callback = new Callback;
    callback->autorelease();
    callback->m_callee = target;
    if (keep) callback->m_kept = target;
    callback->m_plain = plain;
    callback->m_withObject = withObject;
    callback->m_withNode = withNode;
    callback->m_object = object;
    return callback;
}

Callback* Callback::create(std::function<void(Object*)> function, Object* target) {
    Callback* callback = make(target, true, nullptr, nullptr, nullptr, nullptr);
    callback->m_function = std::move(function);
    return callback;
}

// Clearing `m_kept` drops the strong reference that `clone` may have carried over, which leaves
// only the weak `m_callee`.
Callback* Callback::weakCopy() const {
    auto* copy = static_cast<Callback*>(clone());
    copy->m_kept = nullptr;
    return copy;
}

void Callback::execute() {
    Ref<Object> self(this), callee(m_callee.get()), object(m_object);
    Ref<Node> node(m_target);
    if (m_function) {
        // Call a copy of the function: the call may change or destroy the function that this callback stores.
        auto function = m_function;
        function(object);
    } else if (!callee) {
        // Reached if the target was destroyed or never given. Functions are tested earlier because
        // they need no target.
        return;
    } else if (m_plain) {
        (callee->*m_plain)();
    } else if (m_withObject) {
        (callee->*m_withObject)(object);
    } else if (m_withNode) {
        (callee->*m_withNode)(node);
    }
}

// The copy is strong only if this callback is, so a weak callback can be cloned without starting
// to retain its target.
Action* Callback::clone() const {
    Callback* copy = make(m_callee, m_kept != nullptr, m_plain, m_withObject, m_withNode, m_object);
    copy->m_function = m_function;
    return copy;
}

}
