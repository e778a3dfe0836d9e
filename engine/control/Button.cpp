#include "engine/control/Button.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {
constexpr ControlState STATES[] = {ControlStateNormal, ControlStateHighlighted, ControlStateDisabled, ControlStateSelected};
constexpr float DEFAULT_FONT_SIZE = 24;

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

TextNode* asText(Node* label) { return dynamic_cast<TextNode*>(label); }
}

Button* Button::create() { return initialised(new Button); }

Button* Button::create(NineSlice* background) {
    Button* button = create();
    button->setBackgroundSpriteForState(background, ControlStateNormal);
    return button;
}

Button* Button::create(const std::string& title, const std::string& font, float fontSize) {
    return create(makeTitle(title, font, fontSize), nullptr);
}

Button* Button::create(Node* titleLabel, NineSlice* background) {
    Button* button = create();
    button->setTitleLabelForState(titleLabel, ControlStateNormal);
    button->setBackgroundSpriteForState(background, ControlStateNormal);
    return button;
}

bool Button::init() { return Control::init(); }

void Button::setLabelFactory(LabelFactory factory) { labelFactory() = std::move(factory); }
void Button::setSoundPlayer(std::function<void(const std::string& name)> player) { soundPlayer() = std::move(player); }

void Button::playSound(const std::string& name) {
    if (soundPlayer() && !name.empty()) soundPlayer()(name);
}

void Button::setTitleForState(const std::string& title, unsigned state) {
    for (ControlState one : STATES) {
        if (!(state & one)) continue;
        look(one).title = title;
        look(one).hasTitle = true;
    }
    layOut();
}
std::string Button::getTitleForState(unsigned state) const {
    auto found = m_looks.find(state);
    if (found == m_looks.end() || !found->second.hasTitle) found = m_looks.find(ControlStateNormal);
    return found == m_looks.end() ? "" : found->second.title;
}
void Button::setTitleColorForState(Color3 color, unsigned state) {
    look(state).color = color;
    look(state).hasColor = true;
    layOut();
}
Color3 Button::getTitleColorForState(unsigned state) const {
    auto found = m_looks.find(state);
    return found == m_looks.end() ? WHITE : found->second.color;
}
void Button::setTitleSizeForState(float fontSize, unsigned) {
    if (TextNode* text = asText(m_titleLabel)) text->setFontSize(fontSize);
    layOut();
}
void Button::setTitleFontForState(const std::string&, unsigned) {}
void Button::setTitleLabelForState(Node* label, unsigned state) {
    look(state).label = label;
    layOut();
}
Node* Button::getTitleLabelForState(unsigned state) const {
    auto found = m_looks.find(state);
    return found == m_looks.end() ? nullptr : found->second.label.get();
}
std::string Button::getCurrentTitle() const { return getTitleForState(getState()); }
void Button::setTitleAnchor(Point anchor) {
    m_titleAnchor = anchor;
    layOut();
}
void Button::setBackgroundSpriteForState(NineSlice* background, unsigned state) {
    look(state).background = background;
    layOut();
}
void Button::setBackgroundSpriteFrameForState(SpriteFrame* frame, unsigned state) {
    setBackgroundSpriteForState(NineSlice::createWithSpriteFrame(frame), state);
}
NineSlice* Button::getBackgroundSpriteForState(unsigned state) const {
    auto found = m_looks.find(state);
    return found == m_looks.end() ? nullptr : found->second.background.get();
}
void Button::setPreferredSize(Size size) {
    m_preferredSize = size;
    layOut();
}
void Button::setAdjustBackgroundImage(bool adjust) {
    m_adjusts = adjust;
    layOut();
}

void Button::layOut() { setContentSize(m_preferredSize); }

bool Button::canTakeTouch(const Touch* touch) const { return hasHandler() && Control::canTakeTouch(touch); }
bool Button::ccTouchBegan(Touch* touch) {
    m_pushed = canTakeTouch(touch);
    return m_pushed;
}
void Button::ccTouchMoved(Touch*) {}
void Button::ccTouchEnded(Touch* touch) {
    if (!std::exchange(m_pushed, false)) return;
    sendActionsForControlEvents(isTouchInside(touch) ? ControlEventTouchUpInside : ControlEventTouchUpOutside);
}
void Button::ccTouchCancelled(Touch*) { m_pushed = false; }
void Button::setEnabled(bool enabled) { Control::setEnabled(enabled); }
void Button::stateChanged() { layOut(); }

}
