#include "engine/control/Button.h"

#include <algorithm>
#include <utility>

#include "engine/control/ScrollView.h"
#include "engine/run/Director.h"

namespace engine {

namespace {

constexpr ControlState STATES[] = {ControlStateNormal, ControlStateHighlighted, ControlStateDisabled, ControlStateSelected};
constexpr float DEFAULT_FONT_SIZE = 24;
constexpr float PRESSED_ZOOM = 1.1f;
constexpr float ZOOM_SECONDS = 0.05f;
// Children that screens add (z 0) are drawn between background and title.
constexpr int BACKGROUND_Z = -1, TITLE_Z = 1;

Button::LabelFactory& labelFactory() {
    static Button::LabelFactory factory;
    return factory;
}

std::function<void(const std::string&)>& soundPlayer() {
    static std::function<void(const std::string&)> player;
    return player;
}

Node* makeTitle(const std::string& text, const std::string& font, float fontSize) {
    if (Node* label = labelFactory() ? labelFactory()(text, font, fontSize) : nullptr) return label;
    return Label::create(text, font, fontSize);
}

}

// Creation

Button* Button::create() { return initialised(new Button); }

Button* Button::create(NineSlice* background) { return create(nullptr, background); }

Button* Button::create(const std::string& title, const std::string& font, float fontSize) {
    Button* button = create(makeTitle(title, font, fontSize), nullptr);
    button->setTitleSizeForState(fontSize, ControlStateNormal);
    return button;
}

Button* Button::create(Node* titleLabel, NineSlice* background) {
    Button* button = create();
    if (titleLabel) button->setTitleLabelForState(titleLabel, ControlStateNormal);
    if (background) button->setBackgroundSpriteForState(background, ControlStateNormal);
    return button;
}

bool Button::init() { return Control::init(); }

void Button::setLabelFactory(LabelFactory factory) { labelFactory() = std::move(factory); }
void Button::setSoundPlayer(std::function<void(const std::string& name)> player) { soundPlayer() = std::move(player); }

void Button::playSound(const std::string& name) {
    if (!name.empty() && soundPlayer()) soundPlayer()(name);
}

// Life cycle

void Button::onEnter() {
    Control::onEnter();
    // The timer that changes the zoom ends when the button is removed with clean-up, as lists do with their rows.
    if (m_zoom != zoomTarget()) schedule(&Button::zoom);
    if (!m_finger) return;
    // Continue the press if the button has left the scene and entered it again in the same frame. This happens to the buttons of a list
    // that reloads its rows.
    if (m_exitFrame == Director::getInstance()->getTotalFrames())
        Director::getInstance()->getTouchDispatcher()->rejoin(this, m_finger);
    else
        endPress();
}

void Button::onExit() {
    m_exitFrame = Director::getInstance()->getTotalFrames();
    Control::onExit();
}

// Appearance in each state

template <class Change>
void Button::change(unsigned states, Change change) {
    for (const ControlState state : STATES) {
        if (states & state) change(m_looks[state]);
    }
    showLook();
}

/// Returns a property, such as the title, for this state. If it is not set for this state, returns the value for the normal state.
template <class T>
T Button::find(unsigned state, T Look::*part) const {
    for (const unsigned wanted : {state, static_cast<unsigned>(ControlStateNormal)}) {
        const auto found = m_looks.find(wanted);
        if (found != m_looks.end() && found->second.*part) return found->second.*part;
    }
    return {};
}

void Button::setTitleForState(const std::string& title, unsigned states) {
    if (!find(ControlStateNormal, &Look::label)) {
        const float fontSize = find(ControlStateNormal, &Look::fontSize).value_or(DEFAULT_FONT_SIZE);
        setTitleLabelForState(makeTitle("", "", fontSize), ControlStateNormal);
        setTitleSizeForState(fontSize, ControlStateNormal);
    }
    change(states, [&](Look& look) { look.title = title; });
}

std::string Button::getTitleForState(unsigned state) const { return find(state, &Look::title).value_or(""); }

void Button::setTitleColorForState(Color3 color, unsigned states) {
    change(states, [&](Look& look) { look.color = color; });
}

Color3 Button::getTitleColorForState(unsigned state) const {
    const Node* label = getTitleLabelForState(state);
    return find(state, &Look::color).value_or(label ? label->getColor() : WHITE);
}

void Button::setTitleSizeForState(float fontSize, unsigned states) {
    change(states, [&](Look& look) { look.fontSize = fontSize; });
}

void Button::setTitleLabelForState(Node* label, unsigned states) {
    const auto* text = dynamic_cast<TextNode*>(label);
    change(states, [&](Look& look) {
        // The text of a new label becomes the title. A label that is set again may show another state's title, so ignore its text.
        if (text && look.label != label) look.title = text->getString();
        if (text && !look.color) look.color = label->getColor();
        look.label = label;
        look.fontSize.reset();
    });
}

Node* Button::getTitleLabelForState(unsigned state) const { return find(state, &Look::label); }

void Button::setTitleAnchor(Point anchor) {
    m_titleAnchor = anchor;
    if (m_titleLabel) m_titleLabel->setAnchorPoint(anchor);
}

void Button::setBackgroundSpriteForState(NineSlice* background, unsigned states) {
    change(states, [&](Look& look) { look.background = background; });
}

void Button::setBackgroundSpriteFrameForState(SpriteFrame* frame, unsigned states) {
    setBackgroundSpriteForState(NineSlice::createWithSpriteFrame(frame), states);
}

NineSlice* Button::getBackgroundSpriteForState(unsigned state) const { return find(state, &Look::background); }

/// Shows the title and background of the current state.
void Button::showLook() {
    const ControlState state = getState();
    const auto swap = [this](Node* old, Node* next, int z) {
        if (old == next) return false;
        if (old && old->getParent() == this) removeChild(old, false);
        if (next) addChild(next, z, next->getTag());
        return next != nullptr;
    };
    // `m_looks` keeps backgrounds and labels alive while they are not children of the button.
    Ref<NineSlice> background = find(state, &Look::background);
    swap(std::exchange(m_background, background.get()), background, BACKGROUND_Z);
    Ref<Node> label = find(state, &Look::label);
    if (swap(std::exchange(m_titleLabel, label.get()), label, TITLE_Z)) {
        m_shown = {};
        label->setAnchorPoint(m_titleAnchor);
        label->setPosition(getContentSize().width / 2, getContentSize().height / 2);
    }
    // Apply only the values that have changed. A screen may have set the others on the label itself, and these must stay.
    const auto apply = [&](auto Look::*part, auto set) {
        const auto value = find(state, part);
        if (value && value != m_shown.*part) set(*value);
        m_shown.*part = value;
    };
    if (auto* text = dynamic_cast<TextNode*>(m_titleLabel)) {
        auto* plain = dynamic_cast<Label*>(m_titleLabel);
        apply(&Look::font, [&](const std::string& font) {
            if (plain) plain->setFontName(font);
        });
        apply(&Look::fontSize, [&](float size) { text->setFontSize(size); });
        apply(&Look::color, [&](Color3 color) { m_titleLabel->setColor(color); });
        apply(&Look::title, [&](const std::string& title) { text->setString(title); });
    }
    layOut();
}

void Button::setPreferredSize(Size size) {
    m_preferredSize = size;
    layOut();
}

void Button::setAdjustBackgroundImage(bool adjust) {
    m_adjusts = adjust;
    layOut();
}

void Button::layOut() {
    Size size = m_preferredSize;
    const auto hold = [&size](Size part) { size = Size(std::max(size.width, part.width), std::max(size.height, part.height)); };
    if (const auto* text = dynamic_cast<TextNode*>(m_titleLabel)) hold(text->getTextSize());
    if (m_background && !m_adjusts)
        hold(m_background->getContentSize());
    else if (m_background && m_preferredSize == Size())
        hold(m_background->getOriginalSize());
    const bool changed = size != getContentSize();
    setContentSize(size);
    if (m_background) {
        if (m_adjusts) m_background->setPreferredSize(size);
        m_background->setPosition(size.width / 2, size.height / 2);
    }
    // A screen may have moved the title: centre it again only when the size of the button changes.
    if (m_titleLabel && changed) m_titleLabel->setPosition(size.width / 2, size.height / 2);
}

void Button::stateChanged() {
    showLook();
    if (m_zoom != zoomTarget()) schedule(&Button::zoom);
}

// Touches

bool Button::canTakeTouch(const Touch* touch) const { return hasHandler() && Control::canTakeTouch(touch); }

bool Button::ccTouchBegan(Touch* touch) {
    if (!canTakeTouch(touch)) return false;
    // A second touch is claimed but has no effect. Otherwise it would reach what is below the button.
    if (m_finger) return true;
    m_finger = touch;
    setHighlighted(true);
    sendActionsForControlEvents(ControlEventTouchDown);
    return true;
}

void Button::ccTouchMoved(Touch* touch) {
    if (touch != m_finger) return;
    if (ScrollView::isMovedAround(this)) return ccTouchCancelled(touch);
    Ref<Button> self(this);
    const bool inside = isTouchInside(touch);
    if (inside != isHighlighted()) {
        setHighlighted(inside);
        sendActionsForControlEvents(inside ? ControlEventTouchDragEnter : ControlEventTouchDragExit);
    }
    sendActionsForControlEvents(inside ? ControlEventTouchDragInside : ControlEventTouchDragOutside);
}

void Button::ccTouchEnded(Touch* touch) {
    if (touch != m_finger) return;
    // The touch is no click if the list around the button was dragged, or if the view has hidden the button.
    if (ScrollView::isMovedAround(this) || !isShown()) return ccTouchCancelled(touch);
    const bool inside = isTouchInside(touch);
    endPress();
    if (inside) playSound(m_clickSound);
    sendActionsForControlEvents(inside ? ControlEventTouchUpInside : ControlEventTouchUpOutside);
}

void Button::ccTouchCancelled(Touch* touch) {
    if (touch != m_finger) return;
    endPress();
    sendActionsForControlEvents(ControlEventTouchCancel);
}

void Button::endPress() {
    m_finger = nullptr;
    setHighlighted(false);
}

void Button::setEnabled(bool enabled) {
    if (!enabled) m_finger = nullptr;
    Control::setEnabled(enabled);
}

/// Returns the scale that the button should have. Only a touch enlarges the button, not a highlight that is set by code.
float Button::zoomTarget() const { return m_zooms && m_finger && isHighlighted() ? PRESSED_ZOOM : 1; }

void Button::zoom(float seconds) {
    const float target = zoomTarget();
    const float step = seconds / ZOOM_SECONDS * (PRESSED_ZOOM - 1);
    m_zoom = m_zoom < target ? std::min(target, m_zoom + step) : std::max(target, m_zoom - step);
    if (m_zoom == target) unschedule(&Button::zoom);
}

Transform Button::nodeToParentTransform() const {
    const Transform own = Control::nodeToParentTransform();
    if (m_zoom == 1) return own;
    const Point middle(getContentSize().width / 2, getContentSize().height / 2);
    return own * Transform{m_zoom, 0, 0, m_zoom, middle.x * (1 - m_zoom), middle.y * (1 - m_zoom)};
}

}
