#pragma once

#include <vector>

namespace engine {

class KeypadDispatcher;

/// Hears the device's back and menu keys.
class KeypadDelegate {
public:
    virtual ~KeypadDelegate();
    virtual void keyBackClicked() {}
    virtual void keyMenuClicked() {}
    /// True keeps the key from those with a higher number.
    virtual bool isClickSwallowed() { return false; }
    /// Lower number first; among equals the latest registered.
    virtual int getPriority() { return 0; }

private:
    friend class KeypadDispatcher;
    KeypadDispatcher* m_keypad = nullptr;
};

/// Hands a key to every delegate, until one swallows it. Delegates may come and go meanwhile.
class KeypadDispatcher {
public:
    ~KeypadDispatcher();
    void addDelegate(KeypadDelegate* delegate);
    void removeDelegate(KeypadDelegate* delegate);
    void dispatchBack();
    void dispatchMenu();
    void removeAllDelegates();

private:
    template <class Call>
    void dispatch(Call call);
    std::vector<KeypadDelegate*> m_delegates;
};

}
