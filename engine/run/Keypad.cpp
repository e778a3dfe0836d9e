/*
 * Delivers presses of the back and menu keys to registered delegates, one after another. A
 * delegate and its dispatcher point at each other: registration sets both links, and removal or
 * the destruction of either one clears them.
 */
#include "engine/run/Keypad.h"

#include <algorithm>

#include "engine/base/Object.h"

namespace engine {

KeypadDelegate::~KeypadDelegate() {
    if (m_keypad) m_keypad->removeDelegate(this);
}

KeypadDispatcher::~KeypadDispatcher() { removeAllDelegates(); }

void KeypadDispatcher::addDelegate(KeypadDelegate* delegate) {
    // A delegate that already has a dispatcher, even a different one, is ignored, so the list
    // holds it at most once.
    if (!delegate || delegate->m_keypad) return;
    delegate->m_keypad = this;
    m_delegates.push_back(delegate);
}

void KeypadDispatcher::removeDelegate(KeypadDelegate* delegate) {
    auto found = std::find(m_delegates.begin(), m_delegates.end(), delegate);
    if (found == m_delegates.end()) return;
    m_delegates.erase(found);
    delegate->m_keypad = nullptr;
}

void KeypadDispatcher::removeAllDelegates() {
    for (KeypadDelegate* delegate : m_delegates) delegate->m_keypad = nullptr;
    m_delegates.clear();
}

void KeypadDispatcher::dispatchBack() { dispatch(&KeypadDelegate::keyBackClicked); }
void KeypadDispatcher::dispatchMenu() { dispatch(&KeypadDelegate::keyMenuClicked); }

template <class Call>
void KeypadDispatcher::dispatch(Call call) {
    // Reversed, because the stable sort keeps equals in their order: with A and B added in turn at
    // priority 0, B is called first.
    std::vector<KeypadDelegate*> order(m_delegates.rbegin(), m_delegates.rend());
    std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->getPriority() < b->getPriority(); });
    for (KeypadDelegate* delegate : order) {
        // An earlier call may have destroyed this delegate, so its address is looked up before it
        // is dereferenced.
        if (std::find(m_delegates.begin(), m_delegates.end(), delegate) == m_delegates.end()) continue;
        Ref<Object> owner = dynamic_cast<Object*>(delegate);
        (delegate->*call)();
        // Do not use a delegate that the call has destroyed. `owner` keeps it alive if it is an Object; any other delegate is missing from
        // `m_delegates` once it is destroyed.
        bool present = owner || std::find(m_delegates.begin(), m_delegates.end(), delegate) != m_delegates.end();
        if (present && delegate->isClickSwallowed()) return;
    }
}

}
