/*
 * Receives typing through a hidden TextField and draws the text itself as labels. The insert and
 * delete callbacks change m_text together with its wrapped lines, m_finishedLines and
 * m_currentLine, which joined in order give m_text again. After a change, refresh adjusts and
 * fills the labels and places the cursor, then tellLength posts the length. Touches start and end
 * editing through openIME and closeIME, while lift and lower move the node that holds the pages.
 */
#include "Classes/Ext/GUI/InputFieldMultiLine.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"

namespace game {

namespace {
const std::string font = "Helvetica";
constexpr float margin = 10, backgroundInset = 15, cursorWidth = 4, cursorRaise = 4, liftBelowHalf = 30;
constexpr int fullScreenLevel = 2, placeholderOpacity = 130;
constexpr Color3 disabledTint{166, 166, 166};

bool beginsLine(const std::string& text) { return !text.empty() && text.front() == '\n'; }

// Drops only the leading line feed, which would otherwise add an empty row to the label.
std::string shown(const std::string& line) { return beginsLine(line) ? line.substr(1) : line; }

bool isPopupOpen() { return popups()->getCurrViewCount() > 0; }

Node* stage() {
    if (isPopupOpen()) return scenes()->getCurrentLayerByLevel(fullScreenLevel);
    return Director::getInstance()->getRunningScene();
}

Action* blinking() {
    return RepeatForever::create(
        Sequence::create(FadeIn::create(0.1f), DelayTime::create(0.6f), FadeOut::create(0.1f), DelayTime::create(0.4f)));
}
}

InputFieldMultiLine* InputFieldMultiLine::create(Size size, const std::string& background, int fontSize) {
    return initialised(new InputFieldMultiLine, size, background, fontSize);
}

bool InputFieldMultiLine::init(Size size, const std::string& background, int fontSize) {
    m_fontSize = static_cast<float>(fontSize);
    m_background = CCLoadSprite::createScale9Sprite(background);
    m_background->setInsetLeft(backgroundInset);
    m_background->setInsetTop(backgroundInset);
    m_background->setInsetRight(backgroundInset);
    m_background->setInsetBottom(backgroundInset);
    m_background->setAnchorPoint(0, 0);
    addChild(m_background);

    m_keyboard = TextField::create("", font, m_fontSize);
    m_keyboard->setDelegate(this);
    m_keyboard->setVisible(false);
    addChild(m_keyboard);

    m_cursor = CCLoadSprite::createSprite("white.png");
    m_cursor->setScale(cursorWidth / m_cursor->getContentSize().width, m_fontSize / m_cursor->getContentSize().height);
    m_cursor->setAnchorPoint(0, 0);
    m_cursor->setColor(m_color);
    m_cursor->setVisible(false);
    m_cursor->runAction(blinking());
    addChild(m_cursor, 1);

    resize(size);
    // There must be at least one label from here on: refresh indexes the list, and changeLines
    // divides by its size.
    addLabel();
    return true;
}

void InputFieldMultiLine::onEnter() {
    Node::onEnter();
    listen();
}

void InputFieldMultiLine::onExit() {
    closeIME();
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    Node::onExit();
}

// Functions that handle touches

void InputFieldMultiLine::listen() {
    TouchDispatcher* touches = Director::getInstance()->getTouchDispatcher();
    // Remove the old entry first, so that a new priority or swallowing setting replaces it. While
    // the node is not running, nothing is added; onEnter calls this function again.
    touches->removeDelegate(this);
    if (m_touchEnabled && isRunning()) touches->addTargetedDelegate(this, m_touchPriority, m_swallows);
}

void InputFieldMultiLine::setTouchEnabled(bool enabled) {
    if (std::exchange(m_touchEnabled, enabled) != enabled) listen();
}

void InputFieldMultiLine::setTouchPriority(int priority) {
    m_touchPriority = priority;
    listen();
}

void InputFieldMultiLine::setSwallowsTouches(bool swallows) {
    m_swallows = swallows;
    listen();
}

// The field receives touches before the views that cover it, so it must check whether it is covered.
bool InputFieldMultiLine::ccTouchBegan(Touch* touch) {
    const bool inside = isTouchOnShown(this, touch) && popups()->isOnTop(this);
    if (inside && m_enabled) {
        if (!m_defaultText.empty()) setText(m_defaultText);
        openIME();
        return true;
    }
    // The tap that closes an on-screen keyboard must do nothing else, because the page moves.
    const bool closesKeyboard = m_editing && !inside && TextInput::shared()->isOnScreen();
    // closesKeyboard had to be read before this call, which resets m_editing.
    closeIME();
    return closesKeyboard;
}

// Functions that open and close the keyboard, and move the field above it

void InputFieldMultiLine::openIME() {
    if (!popups()->isOnTop(this)) return;
    // Set this before attaching, because keyboardWillShow lifts only while it is true, and refresh
    // needs it to show the cursor instead of the placeholder.
    m_editing = true;
    refresh();
    if (!m_keyboard->attachWithIME() || !m_moves || !TextInput::shared()->isOnScreen() || stage()->getPositionY() != 0) return;
    // With −1 and a window 1000 points high, the lift is floor(500 − 30) = 470.
    lift(m_liftHeight == -1 ? std::floor(windowSize().height / 2 - liftBelowHalf) : m_liftHeight);
}

void InputFieldMultiLine::closeIME() {
    // If the hidden field does not detach, call the handler directly, so that the cursor goes and
    // the lift is undone all the same.
    if (m_editing && !m_keyboard->detachWithIME()) onTextFieldDetachWithIME(m_keyboard);
}

bool InputFieldMultiLine::pressSendButton() const {
    Button* button = m_sendButton.get();
    if (!button) return false;
    if (button->isEnabled() && popups()->isOnTop(button) && !isBlank(m_text))
        button->sendActionsForControlEvents(ControlEventTouchUpInside);
    // True means that a button exists, even if it was disabled or covered, or the text was blank,
    // and nothing was pressed.
    return true;
}

// Called when the keyboard closes, or when the player begins to edit another field.
bool InputFieldMultiLine::onTextFieldDetachWithIME(TextField*) {
    m_editing = false;
    refresh();
    lower();
    return false;
}

void InputFieldMultiLine::keyboardWillShow(const KeyboardInfo& info) {
    // How far the keyboard's upper edge lies above the field's lower edge: 600 − 200 moves the
    // stage up by 400. A negative value means that the field is already clear.
    const float covered = info.end.getMaxY() - convertToWorldSpace(Point()).y;
    if (m_editing && covered >= 0) lift(covered);
}

void InputFieldMultiLine::keyboardWillHide(const KeyboardInfo&) { lower(); }

void InputFieldMultiLine::lift(float height) {
    m_lifted = stage();
    m_lifted->setPositionY(m_lifted->getPositionY() + height);
    if (isPopupOpen()) post("InputFieldMultiLine.open", rowOf({{"adjustheight", height}}));
}

/// Moves down what `lift` has moved up. Do not call `stage` here: popups may have opened or closed, so it may return another node.
void InputFieldMultiLine::lower() {
    Node* lifted = std::exchange(m_lifted, nullptr);
    if (!lifted) return;
    // Sets 0 instead of subtracting, so one call undoes several lifts. A second call finds
    // m_lifted empty and returns above.
    lifted->setPositionY(0);
    if (lifted != Director::getInstance()->getRunningScene()) post("InputFieldMultiLine.close");
}

// Functions that change the text

void InputFieldMultiLine::setText(const std::string& text) {
    const std::string wanted = text;  // copied, because `text` may refer to `m_text`
    m_text.clear();
    m_finishedLines.clear();
    m_currentLine.clear();
    // Refresh now, because the insertion below returns without doing so if it accepts nothing.
    refresh();
    // Insertion posts nothing for an empty text, so the length 0 is posted here.
    if (wanted.empty()) return tellLength();
    onTextFieldInsertText(m_keyboard, wanted);
}

void InputFieldMultiLine::restoreText(const std::string& text) {
    const Ref<Node> self = this;  // a listener may close the view
    // hasRoomFor takes 0 as no limit. A single-line field still drops line feeds.
    const int limit = std::exchange(m_maxChars, 0);
    setText(text);
    m_maxChars = limit;
}

bool InputFieldMultiLine::onTextFieldInsertText(TextField*, const std::string& text) {
    // Refuses another line feed while the present line holds nothing but one. Only the start of
    // the inserted text is checked, so a pasted text may still contain empty lines.
    if (beginsLine(text) && (m_onlySingleLine || m_currentLine == "\n")) return true;
    const std::size_t before = m_text.size();
    for (const char32_t code : utf8::decode(text)) {
        const std::string character = utf8::encode(code);
        if (character == "\n" && m_onlySingleLine) continue;
        if (!hasRoomFor(character)) break;
        insertOneChar(character);
    }
    if (m_text.size() == before) return true;
    const Ref<Node> self = this;  // a listener may close the view
    refresh();
    tellLength();
    return true;
}

bool InputFieldMultiLine::hasRoomFor(const std::string& character) const {
    const auto limit = static_cast<std::size_t>(m_maxChars);
    // A character has at least one byte, so if the bytes are within the limit, the characters are
    // too. With limit 5 and the text "éééé" (8 bytes), another "é" makes 10 bytes, which is too
    // many, but 4 characters leave room for a fifth.
    if (m_maxChars <= 0 || m_text.size() + character.size() <= limit) return true;
    return !m_countsBytes && utf8::length(m_text) < limit;
}

bool InputFieldMultiLine::fits(const std::string& line) const {
    return Label::create(shown(line), font, m_fontSize)->getContentSize().width <= getContentSize().width - 2 * margin;
}

void InputFieldMultiLine::insertOneChar(const std::string& character) {
    m_text += character;
    if (character == "\n") return m_finishedLines.push_back(std::exchange(m_currentLine, character));
    m_currentLine += character;
    if (fits(m_currentLine)) return;
    const std::size_t space = m_currentLine.rfind(' ');
    // Break after the last space, so that the whole word moves on: "hello worl" becomes "hello "
    // and "worl". Without a space, only the new character moves. If the new character is itself a
    // space, the present line becomes empty.
    const std::size_t cut = space == std::string::npos ? m_currentLine.size() - character.size() : space + 1;
    m_finishedLines.push_back(m_currentLine.substr(0, cut));
    m_currentLine.erase(0, cut);
}

bool InputFieldMultiLine::onTextFieldDeleteBackward(TextField*, const std::string& deleted) {
    const std::size_t bytes = std::min(deleted.size(), m_text.size());
    // Only the size of `deleted` is used, so it must be text from the end. As the joined lines
    // equal m_text, the loop below finds enough bytes before the finished lines run out.
    m_text.resize(m_text.size() - bytes);
    while (m_currentLine.size() < bytes) takeBackLine();
    m_currentLine.resize(m_currentLine.size() - bytes);
    // Joins the last two lines if the present one is empty or now fits behind the previous one:
    // "hello " and "wor" become "hello wor" again. A line that begins with a line feed stays
    // apart.
    if (!m_finishedLines.empty() && (m_currentLine.empty() || (!beginsLine(m_currentLine) && fits(m_finishedLines.back() + m_currentLine))))
        takeBackLine();
    refresh();
    tellLength();
    return true;
}

void InputFieldMultiLine::takeBackLine() {
    m_currentLine.insert(0, m_finishedLines.back());
    m_finishedLines.pop_back();
}

void InputFieldMultiLine::tellLength() { post("msg_input_text_event", Integer::create(static_cast<int>(utf8::length(m_text)))); }

// Functions that change the field's look

void InputFieldMultiLine::setPlaceHolder(const std::string& text) {
    m_placeholder = text;
    refresh();
}

void InputFieldMultiLine::setFontColor(Color3 color) {
    m_color = color;
    m_cursor->setColor(color);
    for (Label* label : m_labels) label->setColor(color);
}

void InputFieldMultiLine::setEnabled(bool enabled) {
    m_enabled = enabled;
    m_background->setColor(enabled ? WHITE : disabledTint);
}

void InputFieldMultiLine::setCursorVerticalCenterHeight(float y) {
    m_cursorFixed = true;
    m_cursor->setAnchorPoint(0, 0.5f);
    m_cursor->setPositionY(y);
}

void InputFieldMultiLine::resize(Size size) {
    setContentSize(size);
    m_background->setContentSize(size);
}

void InputFieldMultiLine::changeBG(const std::string& background) {
    if (SpriteFrame* frame = CCLoadSprite::getSF(background)) m_background->setSpriteFrame(frame);
}

void InputFieldMultiLine::makeLines(int lines, bool centred) {
    for (Label* label : std::exchange(m_labels, {})) label->removeFromParent();
    m_centred = centred;
    m_minLines = std::max(1, lines);
    if (m_maxLines == 0) m_maxLines = m_minLines;
    while (getLineNumber() < m_minLines) addLabel();
    refresh();
}

void InputFieldMultiLine::addLabel() {
    Label* label = Label::create("", font, m_fontSize);
    label->setAnchorPoint(0, m_centred ? 0.5f : 0);
    label->setColor(m_color);
    addChild(label);
    m_labels.emplace_back(label);
}

void InputFieldMultiLine::changeLines(int by) {
    // Take the line height before the list of labels changes: 100 points with 2 lines give 50, so
    // a third line makes 150. The value is negative when a line goes.
    const int height = by * (static_cast<int>(getContentSize().height) / getLineNumber());
    resize(Size(getContentSize().width, getContentSize().height + height));
    if (by > 0) {
        addLabel();
    } else {
        m_labels.back()->removeFromParent();
        m_labels.pop_back();
    }
    post("msg_input_add_line", Integer::create(height));
}

void InputFieldMultiLine::refresh() {
    const int wanted = std::max(m_minLines, std::min(static_cast<int>(m_finishedLines.size()) + 1, m_maxLines));
    while (getLineNumber() != wanted) changeLines(getLineNumber() < wanted ? 1 : -1);

    // Show the text from the first line on. If there are too few labels, show only the last lines.
    const int finished = static_cast<int>(m_finishedLines.size()), current = std::max(0, wanted - 1 - finished);
    const bool prompts = m_text.empty() && !m_editing;
    for (int i = 0; i < wanted; ++i) {
        Label* label = m_labels[i];
        label->setPosition(margin, getContentSize().height / wanted * (i + (m_centred ? 0.5f : 0)));
        label->setOpacity(prompts ? placeholderOpacity : 255);
        if (i == current)
            label->setString(shown(prompts ? m_placeholder : m_currentLine));
        else
            label->setString(i < current ? "" : shown(m_finishedLines[finished - (i - current)]));
    }
    m_keyboard->setString(m_text);
    placeCursor(m_labels[current], current == 0);
}

void InputFieldMultiLine::placeCursor(const Label* line, bool isLowest) {
    m_cursor->setVisible(m_editing);
    m_cursor->setPositionX(margin + line->getContentSize().width);
    if (m_cursorFixed && isLowest) return;
    const float bottom = line->getPositionY() + (m_centred ? -m_fontSize / 2 : cursorRaise);
    // The anchor may be 0 or 0.5, so add its share of the cursor's height: a centred line at 45
    // with font size 20 has its bottom at 35, and the cursor goes to 35 or 45.
    m_cursor->setPositionY(bottom + m_cursor->getAnchorPoint().y * m_fontSize);
}

}
