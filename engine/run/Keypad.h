#pragma once

#include <vector>

namespace engine {

class KeypadDispatcher;

/// Receives the device's back and menu keys.
class KeypadDelegate {
public:
    virtual ~KeypadDelegate();
    virtual void keyBackClicked() {}
    virtual void keyMenuClicked() {}
    /// Returns whether this delegate keeps the key from the delegates that come after it.
    virtual bool isClickSwallowed() { return false; }
    /// Returns the priority. Delegates with a lower number receive a key first; among equals, the one registered last.
    virtual int getPriority() { return 0; }

private:
    friend class KeypadDispatcher;
    KeypadDispatcher* m_keypad = nullptr;
};

/// Passes a key to the delegates until one swallows it. Delegates may be added and removed meanwhile.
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
