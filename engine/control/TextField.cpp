#include "engine/control/TextField.h"

#include "engine/base/Utf8.h"

namespace engine {

TextFieldDelegate::~TextFieldDelegate() = default;

TextField* TextField::create(const std::string& placeholder, const std::string& font, float fontSize) {
    return create(placeholder, Size(), TextAlign::Center, font, fontSize);
}

TextField* TextField::create(const std::string& placeholder, Size dimensions, TextAlign align, const std::string& font, float fontSize) {
    TextField* field = initialised(new TextField);
    field->setFontName(font);
    field->setFontSize(fontSize);
    field->setDimensions(dimensions);
    field->setHorizontalAlignment(align);
    field->setPlaceHolder(placeholder);
    return field;
}

void TextField::setString(const std::string& text) {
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

void TextField::show() {
    std::string shown = m_secure ? std::string(utf8::length(m_input), '*') : m_input;
    Label::setString(m_input.empty() ? m_placeholder : shown);
    Label::setColor(m_input.empty() ? m_placeholderColor : m_textColor);
}

bool TextField::attachWithIME() { return TextInputDelegate::attachWithIME(); }
bool TextField::detachWithIME() { return TextInputDelegate::detachWithIME(); }
bool TextField::canAttachWithIME() { return !m_delegate || !m_delegate->onTextFieldAttachWithIME(this); }
bool TextField::canDetachWithIME() { return !m_delegate || !m_delegate->onTextFieldDetachWithIME(this); }

void TextField::insertText(const std::string& text) {
    if (m_delegate && m_delegate->onTextFieldInsertText(this, text)) return;
    setString(m_input + text);
}

void TextField::deleteBackward() {
    if (m_input.empty()) return;
    std::string rest = m_input;
    utf8::popBack(rest);
    if (m_delegate && m_delegate->onTextFieldDeleteBackward(this, m_input.substr(rest.size()))) return;
    setString(rest);
}

}
