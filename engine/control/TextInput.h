#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

/// Position of the on-screen keyboard before and after it moves, in points, and the duration of the movement in seconds.
struct KeyboardInfo {
    Rect begin;
    Rect end;
    float duration = 0;
};

/// Receives keyboard input. When the keyboard opens, closes or changes its height, all delegates are notified, except nodes outside the
/// running scene. Only the attached delegate receives what is typed.
class TextInputDelegate {
public:
    TextInputDelegate();
    TextInputDelegate(const TextInputDelegate&) : TextInputDelegate() {}
    TextInputDelegate& operator=(const TextInputDelegate&) { return *this; }
    virtual ~TextInputDelegate();
    /// Opens the keyboard for this delegate. Returns false if this delegate or the one attached before refuses.
    virtual bool attachWithIME();
    virtual bool detachWithIME();
    bool isAttached() const;

    virtual bool canAttachWithIME() { return false; }
    virtual bool canDetachWithIME() { return true; }
    virtual void didAttachWithIME() {}
    virtual void didDetachWithIME() {}
    /// Called with the text that the user has typed or pasted. "\n" is the return key.
    virtual void insertText(const std::string& /*text*/) {}
    virtual void deleteBackward() {}
    virtual void keyboardWillShow(const KeyboardInfo&) {}
    virtual void keyboardDidShow(const KeyboardInfo&) {}
    virtual void keyboardWillHide(const KeyboardInfo&) {}
    virtual void keyboardDidHide(const KeyboardInfo&) {}

protected:
    friend class TextInput;
    /// Closes the keyboard without asking `canDetachWithIME`.
    void leaveKeyboard();
    /// Prepares typed text for a single line. Removes a line feed at the end, which is the return key, and returns whether there was one.
    /// Other line feeds become spaces.
    static bool takeReturn(std::string& text);
};

/// Entry point for the keyboard of the shell or the desktop. The code that owns the window shows the keyboard while a delegate is attached.
class TextInput {
public:
    static TextInput* shared();
    void insertText(const std::string& text);
    void deleteBackward();
    void keyboardShown(const KeyboardInfo& info);
    void keyboardHidden(const KeyboardInfo& info);
    TextInputDelegate* getAttached() const { return m_attached; }
    /// Sets whether the keyboard covers a part of the window, as on a phone. Screens then make room for it.
    void setOnScreen(bool isOnScreen) { m_isOnScreen = isOnScreen; }
    bool isOnScreen() const { return m_isOnScreen; }
    /// Sets the height, in points, of a simulated on-screen keyboard; 0 for none.
    void setPretendedHeight(float height) { m_pretended = height; }

private:
    friend class TextInputDelegate;
    using Report = void (TextInputDelegate::*)(const KeyboardInfo&);
    void tellAll(Report report, const KeyboardInfo& info);
    void attach(TextInputDelegate* delegate);
    void pretend(bool shown);
    std::vector<TextInputDelegate*> m_delegates;
    TextInputDelegate* m_attached = nullptr;
    float m_pretended = 0;
    bool m_isOnScreen = true;
};

}
