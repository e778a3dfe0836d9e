#include "engine/control/EditBox.h"

#include "engine/base/Utf8.h"

namespace engine {

EditBoxDelegate::~EditBoxDelegate() = default;

EditBox* EditBox::create(Size size, NineSlice* background) { return initialised(new EditBox, size, background); }
EditBox::~EditBox() = default;

bool EditBox::init(Size size, NineSlice* background) {
    if (!Control::init()) return false;
    m_background = background;
    if (background) addChild(background);
    m_label = Label::create();
    m_placeholderLabel = Label::create();
    addChild(m_label);
    addChild(m_placeholderLabel);
    setContentSizeOfBox(size);
    return true;
}

void EditBox::setContentSizeOfBox(Size size) {
    setContentSize(size);
    if (!m_background) return;
    m_background->setContentSize(size);
    m_background->setPosition(Point(size.width / 2, size.height / 2));
}

void EditBox::setText(const std::string& text) {
    m_text = text;
    show();
}

void EditBox::setFont(const std::string& font, float size) {
    setFontName(font);
    setFontSize(size);
}
void EditBox::setFontName(const std::string& font) { m_label->setFontName(font); }
void EditBox::setFontSize(float size) { m_label->setFontSize(size); }
void EditBox::setFontColor(Color3 color) { m_label->setColor(color); }
void EditBox::setPlaceHolder(const std::string& text) {
    m_placeholder = text;
    show();
}
void EditBox::setPlaceholderFont(const std::string& font, float size) {
    m_placeholderLabel->setFontName(font);
    m_placeholderLabel->setFontSize(size);
}
void EditBox::setPlaceholderFontSize(float size) { m_placeholderLabel->setFontSize(size); }
void EditBox::setPlaceholderFontColor(Color3 color) { m_placeholderLabel->setColor(color); }
void EditBox::setInputFlag(InputFlag flag) {
    m_flag = flag;
    show();
}
void EditBox::setTextAlignment(TextAlign align) { m_label->setHorizontalAlignment(align); }

void EditBox::openKeyboard() { attachWithIME(); }
void EditBox::closeKeyboard() { detachWithIME(); }
void EditBox::onExit() {
    closeKeyboard();
    Control::onExit();
}
bool EditBox::ccTouchBegan(Touch* touch) { return canTakeTouch(touch); }
void EditBox::ccTouchEnded(Touch* touch) {
    if (isTouchInside(touch)) openKeyboard();
}
void EditBox::didAttachWithIME() {
    if (m_delegate) m_delegate->editBoxEditingDidBegin(this);
}
void EditBox::didDetachWithIME() {
    if (m_delegate) m_delegate->editBoxEditingDidEnd(this);
}
void EditBox::insertText(const std::string& text) {
    setText(m_text + text);
    if (m_delegate) m_delegate->editBoxTextChanged(this, m_text);
}
void EditBox::deleteBackward() {
    utf8::popBack(m_text);
    show();
    if (m_delegate) m_delegate->editBoxTextChanged(this, m_text);
}
void EditBox::show() {
    m_label->setString(m_flag == InputFlag::Password ? std::string(utf8::length(m_text), '*') : m_text);
    m_placeholderLabel->setString(m_placeholder);
    m_placeholderLabel->setVisible(m_text.empty());
}

}
