#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

/// What the on-screen keyboard reports: where it stands (points) and how long it takes to move.
struct KeyboardInfo {
    Rect begin;
    Rect end;
    float duration = 0;
};

/// Hears the keyboard. All delegates on stage hear it come and go; the attached one gets what is typed.
class TextInputDelegate {
public:
    TextInputDelegate();
    TextInputDelegate(const TextInputDelegate&) : TextInputDelegate() {}
    TextInputDelegate& operator=(const TextInputDelegate&) { return *this; }
    virtual ~TextInputDelegate();
    /// Opens the keyboard for this delegate; false when another one keeps it.
    virtual bool attachWithIME();
    virtual bool detachWithIME();
    bool isAttached() const;

    virtual bool canAttachWithIME() { return false; }
    virtual bool canDetachWithIME() { return true; }
    virtual void didAttachWithIME() {}
    virtual void didDetachWithIME() {}
    /// One call may carry a whole paste; "\n" is the return key.
    virtual void insertText(const std::string& /*text*/) {}
    virtual void deleteBackward() {}
    virtual void keyboardWillShow(const KeyboardInfo&) {}
    virtual void keyboardDidShow(const KeyboardInfo&) {}
    virtual void keyboardWillHide(const KeyboardInfo&) {}
    virtual void keyboardDidHide(const KeyboardInfo&) {}

protected:
    friend class TextInput;
    /// For a delegate that leaves the stage: nobody is asked.
    void leaveKeyboard();
    /// What a single line makes of typed text: a line feed at its end is the return key (true) and goes; those inside a
    /// paste become blanks.
    static bool takeReturn(std::string& text);
};

/// Where the shell's or the desktop's keyboard enters the engine. Whoever drives the window shows the keyboard while a
/// delegate is attached.
class TextInput {
public:
    static TextInput* shared();
    void insertText(const std::string& text);
    void deleteBackward();
    void keyboardShown(const KeyboardInfo& info);
    void keyboardHidden(const KeyboardInfo& info);
    TextInputDelegate* getAttached() const { return m_attached; }
    /// A desktop's keyboard takes no room in the window, so nothing has to make way for it.
    void setOnScreen(bool isOnScreen) { m_isOnScreen = isOnScreen; }
    bool isOnScreen() const { return m_isOnScreen; }
    /// Height in points of the keyboard that the desktop pretends to have; 0 for none.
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
