/*
 * Keeps the typed text apart from what the label draws. Text, placeholder, colours and the secure
 * flag are stored first, then `show` picks what `Label` gets. Typed input asks the delegate before
 * it reaches `setString`, so a refusal leaves the text as it was.
 */
#include "engine/control/TextField.h"

#include "engine/base/Utf8.h"

namespace engine {

TextFieldDelegate::~TextFieldDelegate() = default;

TextField* TextField::create(const std::string& placeholder, const std::string& font, float fontSize) {
    return create(placeholder, Size(), TextAlign::Center, font, fontSize);
}

TextField* TextField::create(const std::string& placeholder, Size dimensions, TextAlign align, const std::string& font, float fontSize) {
    TextField* field = initialised(new TextField);
    TextStyle style;
    style.font = font;
    style.fontSize = fontSize;
    style.dimensions = dimensions;
    style.align = align;
    field->setStyle(style);
    field->setPlaceHolder(placeholder);
    return field;
}

// Leaves the keyboard without asking the delegate, so a refusal cannot keep a removed field
// attached.
void TextField::onExit() {
    leaveKeyboard();
    Label::onExit();
}

void TextField::setString(const std::string& text) {
    if (m_input == text) return;
    m_input = text;
    show();
}

int TextField::getCharCount() const { return static_cast<int>(utf8::length(m_input)); }

void TextField::setPlaceHolder(const std::string& text) {
    m_placeholder = text;
    show();
}

void TextField::setColorSpaceHolder(Color3 color) {
    m_placeholderColor = color;
    show();
}

void TextField::setColor(Color3 color) {
    m_textColor = color;
    show();
}

void TextField::setSecureTextEntry(bool secure) {
    m_secure = secure;
    show();
}

// Calls `Label` by qualified name: the overrides here would call `show` again, and `setString`
// would store the placeholder or the asterisks as input. A secure "añb" has 4 bytes but shows 3
// asterisks.
void TextField::show() {
    const bool empty = m_input.empty();
    Label::setColor(empty ? m_placeholderColor : m_textColor);
    Label::setString(empty ? m_placeholder : m_secure ? std::string(utf8::length(m_input), '*') : m_input);
}

// Keyboard

bool TextField::isRefused(bool (TextFieldDelegate::*question)(TextField*)) {
    bool refused = false;
    m_delegate.tell([&](TextFieldDelegate& delegate) { refused = (delegate.*question)(this); });
    return refused;
}

bool TextField::canAttachWithIME() { return !isRefused(&TextFieldDelegate::onTextFieldAttachWithIME); }
bool TextField::canDetachWithIME() { return !isRefused(&TextFieldDelegate::onTextFieldDetachWithIME); }

void TextField::insertText(const std::string& text) {
    bool refused = false;
    m_delegate.tell([&](TextFieldDelegate& delegate) { refused = delegate.onTextFieldInsertText(this, text); });
    if (refused) return;
    std::string line = text;
    // The return key is taken off first and acted on last, so the text is complete when the
    // delegate is asked about closing: "ab\n" adds "ab", then detaches.
    const bool returns = takeReturn(line);
    setString(m_input + line);
    if (returns) detachWithIME();
}

void TextField::deleteBackward() {
    if (m_input.empty()) return;
    std::string rest = m_input;
    utf8::popBack(rest);
    // One character can be several bytes: for "añ", `rest` is "a" and `deleted` holds the 2 bytes
    // of "ñ".
    const std::string deleted = m_input.substr(rest.size());
    bool refused = false;
    m_delegate.tell([&](TextFieldDelegate& delegate) { refused = delegate.onTextFieldDeleteBackward(this, deleted); });
    if (!refused) setString(rest);
}

}
