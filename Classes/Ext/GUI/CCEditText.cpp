/*
 * Shows a text on a background and edits it through an invisible `TextField`. A tap on the
 * background leads to `beginEditing`, which attaches that field to the keyboard and puts the edit
 * bar into the running scene. Typed and deleted text arrives in the two handlers, and both go
 * through `setString`, which updates the stored text, the keyboard's field and both labels
 * together. `endEditing` leads to `onTextFieldDetachWithIME`, which resets `m_editing` and takes
 * the bar out of the scene.
 */
#include "Classes/Ext/GUI/CCEditText.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/Utf8Utils.h"
#include "Classes/controller/PopupViewController.h"

namespace game {

namespace {
const std::string font = "Helvetica";
constexpr int touchPriority = -80, editBarTag = 1345294336;
constexpr float fontSize = 24, margin = 5, backgroundExtra = 16, textDrop = 3;
constexpr float barFontSize = 30, barHeight = 55, barMargin = 10, barRestingY = 220, barGap = 4;
constexpr Point barTextPlace(16, 28);
constexpr std::size_t mostShownBytes = 2048;

Label* makeLabel(float size) {
    Label* label = Label::create("", font, size, Size(), TextAlign::Left, VerticalAlign::Top);
    label->setColor(BLACK);
    label->setAnchorPoint(0, 0.5f);
    return label;
}
}

CCEditText* CCEditText::create(Size size, const std::string& background, bool multiLine, bool showsEditBar) {
    return initialised(new CCEditText, size, background, multiLine, showsEditBar);
}

bool CCEditText::init(Size size, const std::string& background, bool multiLine, bool showsEditBar) {
    m_size = size;
    m_multiLine = multiLine;
    const Point anchor(0, multiLine ? 1 : 0.5f);
    m_background = CCLoadSprite::createScale9Sprite(background);
    m_background->setContentSize(size.width, size.height + backgroundExtra);
    m_background->setAnchorPoint(anchor);
    // The anchor of a multi-line field is its upper left corner. With a height of 100, the
    // background therefore reaches from -50 down to -166, including the extra 16.
    m_background->setPosition(0, multiLine ? -size.height / 2 : 0);
    addChild(m_background);

    m_label = makeLabel(fontSize);
    m_label->setAnchorPoint(anchor);
    m_label->setPosition(margin, multiLine ? -size.height / 2 - textDrop : 0);
    addChild(m_label);
    setSingleLine(!multiLine);

    m_keyboard = TextField::create("", font, fontSize);
    m_keyboard->setDelegate(this);
    m_keyboard->setVisible(false);
    addChild(m_keyboard);
    makeEditBar(showsEditBar);
    return true;
}

void CCEditText::makeEditBar(bool visible) {
    m_editBar = Node::create();
    m_editBar->setPositionY(barRestingY);
    m_editBar->setVisible(visible);
    NineSlice* strip = CCLoadSprite::createScale9Sprite("UI_Alliance_TextBox.png");
    strip->setContentSize(windowSize().width - 2 * barMargin, barHeight);
    strip->setAnchorPoint(0, 0);
    strip->setPositionX(barMargin);
    m_editBar->addChild(strip);
    m_editBarLabel = makeLabel(barFontSize);
    m_editBarLabel->setPosition(barTextPlace);
    m_editBar->addChild(m_editBarLabel);
}

void CCEditText::onEnter() {
    Node::onEnter();
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, touchPriority, false);
    Director::getInstance()->getKeypadDispatcher()->addDelegate(this);
}

void CCEditText::onExit() {
    m_finished = m_beforeInput = nullptr;
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Director::getInstance()->getKeypadDispatcher()->removeDelegate(this);
    // The bar is a child of the scene and not of this node, so it would stay on screen if the
    // editing were not ended here.
    endEditing();
    Node::onExit();
}

void CCEditText::destory() {
    setEnabled(false);
    m_keyboard->removeFromParent();
}

// Functions that set or change the text

void CCEditText::setString(const std::string& text) {
    // A maximum length of 0 or less means that there is no limit.
    m_text = m_maxLength > 0 ? Utf8Utils::utf8sub(text, 0, m_maxLength) : text;
    m_keyboard->setString(m_text);
    std::string shown = m_masks ? std::string(Utf8Utils::strlen(m_text), '*') : m_text;
    m_editBarLabel->setString(shown);
    while (m_multiLine && shown.size() > mostShownBytes) utf8::popBack(shown);
    // Only this label gets the text shortened to 2048 bytes. `m_text`, the keyboard's field and
    // the edit bar keep all of it.
    m_label->setString(shown);
}

void CCEditText::setHorizontalAlignment(TextAlign align) {
    m_label->setDimensions(Size(m_size.width - margin, 0));
    m_label->setHorizontalAlignment(align);
}

void CCEditText::setSingleLine(bool single) {
    // Gives the label a fixed box, 20 narrower than the field: 280 for a width of 300. Passing
    // true changes nothing.
    if (!single) m_label->setDimensions(Size(m_size.width - 4 * margin, m_size.height));
}

bool CCEditText::onTextFieldInsertText(TextField*, const std::string& text) {
    if (text == "\n") return false;  // the return key closes the keyboard
    setString(m_text + text);
    return true;
}

bool CCEditText::onTextFieldDeleteBackward(TextField*, const std::string& deleted) {
    // Cuts as many bytes as the deleted text has, so a character of three bytes disappears as a
    // whole.
    setString(m_text.substr(0, m_text.size() - deleted.size()));
    return true;
}

// Functions that begin and end the editing

void CCEditText::setEnabled(bool enabled) {
    m_enabled = enabled;
    // Any running editing ends first, so passing true on stage starts it afresh.
    endEditing();
    if (enabled && isRunning()) beginEditing();
}

// The field receives touches before the views that cover it, so it must check whether it is covered.
bool CCEditText::ccTouchBegan(Touch* touch) {
    // During editing every touch is accepted, wherever it is, so that `ccTouchEnded` can close the
    // keyboard after a tap elsewhere.
    return m_editing || (m_enabled && isTouchOnShown(m_background, touch) && popups()->isOnTop(this));
}

void CCEditText::ccTouchEnded(Touch* touch) {
    if (!m_editing && isTouchOnShown(m_background, touch))
        beginEditing();
    else
        endEditing();
}

void CCEditText::beginEditing() {
    m_editing = true;
    m_keyboard->attachWithIME();
    Node* scene = Director::getInstance()->getRunningScene();
    // All fields use the same tag for their bars, so this removes a bar that another field has
    // left in the scene.
    scene->removeChildByTag(editBarTag);
    scene->addChild(m_editBar, editBarTag, editBarTag);
    if (m_beforeInput) m_beforeInput->execute();
}

void CCEditText::endEditing() {
    // If the keyboard's field reports that it did not detach, the handler is called directly, so
    // that the flag and the bar are still reset.
    if (!m_keyboard->detachWithIME()) onTextFieldDetachWithIME(m_keyboard);
}

bool CCEditText::onTextFieldDetachWithIME(TextField*) {
    m_editing = false;
    m_editBar->removeFromParent();
    return false;
}

void CCEditText::keyboardWillShow(const KeyboardInfo& info) {
    // The bar only ever moves up. From 220, a keyboard whose upper edge is at 300 lifts it to 304,
    // while one at 100 leaves it where it is.
    m_editBar->setPositionY(std::max(m_editBar->getPositionY(), info.end.getMaxY() + barGap));
}

}
