#include "engine/control/TextInput.h"

#include <algorithm>

namespace engine {

TextInput* TextInput::shared() {
    static TextInput instance;
    return &instance;
}

TextInputDelegate::TextInputDelegate() { TextInput::shared()->m_delegates.push_back(this); }

TextInputDelegate::~TextInputDelegate() {
    TextInput* input = TextInput::shared();
    input->m_delegates.erase(std::remove(input->m_delegates.begin(), input->m_delegates.end(), this), input->m_delegates.end());
    if (input->m_attached == this) input->m_attached = nullptr;
}

bool TextInputDelegate::attachWithIME() {
    TextInput* input = TextInput::shared();
    if (input->m_attached == this) return true;
    if (!canAttachWithIME()) return false;
    if (input->m_attached && !input->m_attached->detachWithIME()) return false;
    input->m_attached = this;
    didAttachWithIME();
    return true;
}

bool TextInputDelegate::detachWithIME() {
    TextInput* input = TextInput::shared();
    if (input->m_attached != this || !canDetachWithIME()) return false;
    input->m_attached = nullptr;
    didDetachWithIME();
    return true;
}

void TextInput::insertText(const std::string& text) {
    if (m_attached) m_attached->insertText(text);
}

void TextInput::deleteBackward() {
    if (m_attached) m_attached->deleteBackward();
}

void TextInput::keyboardShown(const KeyboardInfo& info) {
    for (TextInputDelegate* delegate : std::vector<TextInputDelegate*>(m_delegates)) delegate->keyboardWillShow(info);
    for (TextInputDelegate* delegate : std::vector<TextInputDelegate*>(m_delegates)) delegate->keyboardDidShow(info);
}

void TextInput::keyboardHidden(const KeyboardInfo& info) {
    for (TextInputDelegate* delegate : std::vector<TextInputDelegate*>(m_delegates)) delegate->keyboardWillHide(info);
    for (TextInputDelegate* delegate : std::vector<TextInputDelegate*>(m_delegates)) delegate->keyboardDidHide(info);
}

}
