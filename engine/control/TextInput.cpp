/*
 * Passes typed text to the one attached delegate, and keyboard movements to the registered ones.
 * Delegates enter the list in their constructor and leave it in their destructor, and `attach` is
 * the one place that changes which of them is attached. Handlers may remove delegates, so keyboard
 * events hold the object with `Held` while they call it.
 */
#include "engine/control/TextInput.h"

#include <algorithm>

#include "engine/run/Director.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

/// Keeps a delegate alive during a call in which it may be removed.
struct Held {
    // A delegate that is not an `Object` gives a null reference and is not kept alive.
    explicit Held(TextInputDelegate* delegate) : object(dynamic_cast<Object*>(delegate)) {}
    Ref<Object> object;
};

bool isOffStage(TextInputDelegate* delegate) {
    const auto* node = dynamic_cast<Node*>(delegate);
    return node && !node->isRunning();
}

}

// Functions of the delegates

TextInputDelegate::TextInputDelegate() { TextInput::shared()->m_delegates.push_back(this); }

// Leaves the list before `attach`, because a simulated keyboard then reports its closing to the
// list, and that must not reach a half-destroyed object.
TextInputDelegate::~TextInputDelegate() {
    TextInput* input = TextInput::shared();
    input->m_delegates.erase(std::find(input->m_delegates.begin(), input->m_delegates.end(), this));
    if (input->m_attached == this) input->attach(nullptr);
}

bool TextInputDelegate::isAttached() const { return TextInput::shared()->m_attached == this; }

bool TextInputDelegate::attachWithIME() {
    if (isAttached()) return true;
    const Held self(this);
    if (!canAttachWithIME()) return false;
    // Comes after this delegate's own consent, so that its refusal leaves the other one attached.
    TextInputDelegate* other = TextInput::shared()->m_attached;
    if (other && !other->detachWithIME()) return false;
    TextInput::shared()->attach(this);
    didAttachWithIME();
    return true;
}

bool TextInputDelegate::detachWithIME() {
    const Held self(this);
    if (!isAttached() || !canDetachWithIME()) return false;
    leaveKeyboard();
    return true;
}

void TextInputDelegate::leaveKeyboard() {
    if (!isAttached()) return;
    const Held self(this);
    TextInput::shared()->attach(nullptr);
    didDetachWithIME();
}

// Only a line feed at the very end counts as return: "a\r\nb\n" becomes "a b" with true, "a\nb"
// becomes "a b" with false.
bool TextInputDelegate::takeReturn(std::string& text) {
    const bool returns = !text.empty() && text.back() == '\n';
    if (returns) text.pop_back();
    text.erase(std::remove(text.begin(), text.end(), '\r'), text.end());
    std::replace(text.begin(), text.end(), '\n', ' ');
    return returns;
}

// Keyboard events

TextInput* TextInput::shared() {
    // Never deleted, so delegates destroyed while the program ends can still leave the list.
    static auto* instance = new TextInput;
    return instance;
}

void TextInput::insertText(const std::string& text) {
    if (!m_attached || text.empty()) return;
    const Held held(m_attached);
    m_attached->insertText(text);
}

void TextInput::deleteBackward() {
    if (!m_attached) return;
    const Held held(m_attached);
    m_attached->deleteBackward();
}

void TextInput::keyboardShown(const KeyboardInfo& info) {
    tellAll(&TextInputDelegate::keyboardWillShow, info);
    tellAll(&TextInputDelegate::keyboardDidShow, info);
}

void TextInput::keyboardHidden(const KeyboardInfo& info) {
    tellAll(&TextInputDelegate::keyboardWillHide, info);
    tellAll(&TextInputDelegate::keyboardDidHide, info);
    // The user has closed the keyboard, so detach the delegate that was using it.
    if (!m_attached) return;
    const Held held(m_attached);
    // A refusal does not count here, as the keyboard is already gone. The second test covers a
    // delegate that was detached while it was being asked.
    if (!m_attached->detachWithIME() && m_attached) m_attached->leaveKeyboard();
}

void TextInput::tellAll(Report report, const KeyboardInfo& info) {
    // Handlers may create or destroy delegates, so the loop runs over a copy. Each pointer is
    // looked up in the current list before use; one added during the round is not told.
    const std::vector<TextInputDelegate*> delegates = m_delegates;
    for (TextInputDelegate* delegate : delegates) {
        const bool stays = std::find(m_delegates.begin(), m_delegates.end(), delegate) != m_delegates.end();
        if (!stays || isOffStage(delegate)) continue;
        const Held held(delegate);
        (delegate->*report)(info);
    }
}

void TextInput::attach(TextInputDelegate* delegate) {
    // Set before the report, so that `keyboardHidden` finds nobody attached and does not detach a
    // second time.
    m_attached = delegate;
    if (m_pretended > 0) pretend(delegate != nullptr);
}

/// Reports a simulated keyboard, so that screens make room for it as on a phone.
void TextInput::pretend(bool shown) {
    const float width = Director::getInstance()->getWinSize().width;
    KeyboardInfo info;
    info.begin = Rect(0, -m_pretended, width, m_pretended);
    info.end = Rect(0, 0, width, m_pretended);
    if (!shown) std::swap(info.begin, info.end);
    if (shown)
        keyboardShown(info);
    else
        keyboardHidden(info);
}

}
