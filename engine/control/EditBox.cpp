/*
 * Implements a text field that is edited through the on-screen keyboard. A touch released on the
 * box opens the keyboard; typed text then arrives in insertText() and deleteBackward(), which
 * change m_text, redraw and tell the delegate. m_text holds the real content, and show() derives
 * the label, placeholder and cursor from it, so it has to run after each change that affects them.
 * If the keyboard would cover the box, the whole scene is moved up, and m_lift records by how much
 * until lower() takes it back.
 */
#include "engine/control/EditBox.h"

#include <glib.h>

#include <algorithm>
#include <climits>
#include <utility>

#include "engine/base/Utf8.h"
#include "engine/control/ScrollView.h"
#include "engine/run/Director.h"
#include "engine/scene/ClipNode.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

constexpr float RIM = 8;  // points between the border and the text
constexpr float CURSOR_WIDTH = 2;
constexpr float BLINK_SECONDS = 0.5f;
constexpr float KEYBOARD_GAP = 10;

bool belongsTo(EditBox::InputMode mode, char32_t c) {
    const bool digit = c >= '0' && c <= '9';
    switch (mode) {
        case EditBox::InputMode::Numeric: return digit;
        case EditBox::InputMode::Decimal: return digit || c == '.' || c == ',';
        case EditBox::InputMode::PhoneNumber:
            // Check the range before the cast, which keeps only the low byte: U+012B would
            // otherwise turn into '+' (0x2B) and be accepted.
            return digit || (c < 128 && std::string("+-*#(), ").find(static_cast<char>(c)) != std::string::npos);
        case EditBox::InputMode::EmailAddress:
        case EditBox::InputMode::Url: return c > ' ';
        default: return c >= ' ' || c == '\t';
    }
}

// Returns the share of the unused width that goes to the left of the text: with 100 points free,
// centred text starts at 50 and right-aligned text at 100.
float freeShare(TextAlign align) { return align == TextAlign::Left ? 0 : align == TextAlign::Center ? 0.5f : 1; }

}

EditBoxDelegate::~EditBoxDelegate() = default;

/// Closes the keyboard when a touch begins outside the edit box. Claims the touch if that moves the scene back down: otherwise, the touch
/// would reach another control than the one that the user sees there.
struct EditBox::OutsideTouch : TouchDelegate {
    explicit OutsideTouch(EditBox* box) : m_box(box) {}
    bool ccTouchBegan(Touch* touch) override {
        if (m_box->isTouchInside(touch)) return false;
        // Read m_lift before closing the keyboard, since lower() resets it to 0.
        const bool movesScene = m_box->m_lift > 0;
        m_box->closeKeyboard();
        return movesScene;
    }

private:
    EditBox* m_box;
};

// Creation

EditBox* EditBox::create(Size size, NineSlice* background) { return initialised(new EditBox, size, background); }
// The delegate points back to this box without keeping it alive, so it must not stay registered
// longer than the box exists.
EditBox::EditBox() : m_outside(new OutsideTouch(this)) {}
EditBox::~EditBox() = default;

bool EditBox::init(Size size, NineSlice* background) {
    if (!Control::init()) return false;
    m_background = background;
    m_window = ClipNode::create(Size());
    m_label = Label::create();
    m_placeholder = Label::create();
    m_placeholder->setColor(GRAY);
    m_cursor = ColorLayer::create(Color4(WHITE));
    m_cursor->setVisible(false);
    if (background) addChild(background, -1);
    addChild(m_window);
    for (Node* part : {static_cast<Node*>(m_placeholder), static_cast<Node*>(m_label), static_cast<Node*>(m_cursor)}) {
        part->setAnchorPoint(Point(0, 0.5f));
        m_window->addChild(part);
    }
    // Set the size last: the layout that it triggers uses the window, both labels and the cursor.
    setContentSize(size);
    return true;
}

// Life cycle

void EditBox::setContentSize(Size size) {
    Control::setContentSize(size);
    // Without the window there are no parts to arrange yet; init() sets the size again once they
    // exist.
    if (!m_window) return;
    m_window->setPosition(RIM, 0);
    // A box narrower than both rims, such as 10 points, would give 10 - 16 = -6, so the width
    // stops at 0.
    m_window->setContentSize(Size(std::max(0.0f, size.width - 2 * RIM), size.height));
    if (m_background) {
        m_background->setPreferredSize(size);
        m_background->setPosition(size.width / 2, size.height / 2);
    }
    show();
}

void EditBox::setEnabled(bool enabled) {
    Control::setEnabled(enabled);
    if (!enabled) closeKeyboard();
}

void EditBox::onExit() {
    leaveKeyboard();
    Control::onExit();
}

// Text and appearance

void EditBox::setText(const std::string& text) {
    // Text set by code is neither filtered nor cut to the maximum length, and the delegate is not
    // told; that happens only for typed text.
    if (m_text == text) return;
    m_text = text;
    show();
}

void EditBox::setFontName(const std::string& font) {
    m_label->setFontName(font);
    m_placeholder->setFontName(font);
    show();
}

void EditBox::setFontSize(float size) {
    m_label->setFontSize(size);
    m_placeholder->setFontSize(size);
    show();
}

void EditBox::setFontColor(Color3 color) {
    m_label->setColor(color);
    m_cursor->setColor(color);
}

void EditBox::setPlaceHolder(const std::string& text) {
    m_placeholder->setString(text);
    show();
}

void EditBox::setPlaceholderFontSize(float size) {
    m_placeholder->setFontSize(size);
    show();
}

void EditBox::setPlaceholderFontColor(Color3 color) { m_placeholder->setColor(color); }

void EditBox::setInputFlag(InputFlag flag) {
    m_flag = flag;
    show();
}

void EditBox::setTextAlignment(TextAlign align) {
    m_align = align;
    show();
}

/// Shows the end of a long text while the keyboard is open, and its beginning otherwise.
void EditBox::show() {
    // Show one asterisk per character rather than per byte, so that a letter of several bytes does
    // not look like several letters.
    m_label->setString(m_flag == InputFlag::Password ? std::string(utf8::length(m_text), '*') : m_text);
    m_placeholder->setVisible(m_text.empty());
    const Size room = m_window->getContentSize();
    // Places a part by the width that it leaves free. With room for 100 points, a text of 132 has
    // -32 free: it starts at -32 to show its end, or at 0 to show its beginning. Alignment counts
    // only if the text fits.
    const auto place = [&](Node* part, float width, bool showsEnd) {
        const float free = room.width - width;
        part->setPosition(free >= 0 ? free * freeShare(m_align) : showsEnd ? free : 0, room.height / 2);
    };
    const float width = m_label->getContentSize().width;
    // Count the cursor as part of the text, so that it stays visible behind the last character
    // when the text fills the window.
    place(m_label, width + CURSOR_WIDTH, isAttached());
    place(m_placeholder, m_placeholder->getContentSize().width, false);
    const float height = m_label->getFontSize();
    m_cursor->setContentSize(Size(CURSOR_WIDTH, height));
    m_cursor->setPosition(m_label->getPositionX() + width, (room.height - height) / 2);
}

void EditBox::blink(float) { m_cursor->setVisible(!m_cursor->isVisible()); }

// Touches

bool EditBox::ccTouchBegan(Touch* touch) { return canTakeTouch(touch); }

void EditBox::ccTouchEnded(Touch* touch) {
    // Open the keyboard on release, not at the start of the touch, so that dragging a list by an
    // edit box does not start editing.
    if (isTouchInside(touch) && isShown() && !ScrollView::isMovedAround(this)) openKeyboard();
}

// Keyboard

void EditBox::didAttachWithIME() {
    // The lowest possible priority value puts this delegate ahead of the controls, so that it can
    // claim a touch before they see it.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(m_outside.get(), INT_MIN, true);
    m_cursor->setVisible(true);
    schedule(&EditBox::blink, BLINK_SECONDS);
    m_delegate.tell([&](EditBoxDelegate& delegate) { delegate.editBoxEditingDidBegin(this); });
    show();
}

void EditBox::didDetachWithIME() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(m_outside.get());
    unschedule(&EditBox::blink);
    m_cursor->setVisible(false);
    // Needed here too, because editing can end without a call of keyboardWillHide(). A second call
    // does nothing, as m_lift is then 0.
    lower();
    show();
    m_delegate.tell([&](EditBoxDelegate& delegate) { delegate.editBoxEditingDidEnd(this); });
}

/// Returns the typed characters that the input mode permits, as many as the maximum length leaves room for.
std::string EditBox::accepted(const std::string& typed) const {
    std::vector<char32_t> taken;
    std::size_t room = SIZE_MAX;
    // The text may already exceed the limit after setText(). With a limit of 5 and 7 characters,
    // this gives 5 - 5 = 0, whereas 5 - 7 would wrap to a huge unsigned number. A limit of 0 or
    // less means no limit.
    if (m_maxLength > 0) room = static_cast<std::size_t>(m_maxLength) - std::min<std::size_t>(m_maxLength, utf8::length(m_text));
    for (const char32_t character : utf8::decode(typed)) {
        if (taken.size() == room) break;
        // Rejected characters use up no room: in numeric mode with room for one, "a1b2" yields
        // "1".
        if (!belongsTo(m_mode, character)) continue;
        taken.push_back(m_flag == InputFlag::InitialCapsAll ? g_unichar_toupper(character) : character);
    }
    return utf8::encode(taken);
}

void EditBox::insertText(const std::string& text) {
    std::string line = text;
    const bool returns = takeReturn(line);
    // Text that comes together with a return is still added and reported before the keyboard
    // closes.
    line = accepted(line);
    if (!line.empty()) {
        m_text += line;
        typed();
    }
    if (!returns) return;
    closeKeyboard();
    m_delegate.tell([&](EditBoxDelegate& delegate) { delegate.editBoxReturn(this); });
}

void EditBox::deleteBackward() {
    if (m_text.empty()) return;
    utf8::popBack(m_text);
    typed();
}

void EditBox::typed() {
    show();
    // Pass a copy, because the delegate may call setText() and change m_text while it still uses
    // its argument.
    const std::string text = m_text;
    m_delegate.tell([&](EditBoxDelegate& delegate) { delegate.editBoxTextChanged(this, text); });
}

void EditBox::keyboardWillShow(const KeyboardInfo& info) {
    Scene* scene = Director::getInstance()->getRunningScene();
    if (!isAttached() || !scene) return;
    // Distance by which the keyboard's top edge plus the gap exceeds the box's origin. With the
    // top at 300 and the box at 120, this is 300 + 10 - 120 = 190.
    const float hidden = info.end.getMaxY() + KEYBOARD_GAP - convertToWorldSpace(Point()).y;
    if (hidden <= 0) return;
    // Add to the lift instead of replacing it, as the box's position already includes earlier
    // lifts. If the keyboard then grows from 300 to 350, the box at 310 needs 50 more, and m_lift
    // becomes 240.
    m_lift += hidden;
    scene->setPositionY(scene->getPositionY() + hidden);
}

void EditBox::keyboardWillHide(const KeyboardInfo&) { lower(); }

void EditBox::lower() {
    // Clear the lift as it is read, so that hiding the keyboard and then detaching lowers the
    // scene only once.
    const float lift = std::exchange(m_lift, 0.0f);
    Scene* scene = Director::getInstance()->getRunningScene();
    // The screen may already have moved the scene back down. So do not move the scene below 0.
    if (lift > 0 && scene) scene->setPositionY(std::max(0.0f, scene->getPositionY() - lift));
}

}
