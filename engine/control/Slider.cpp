#include "engine/control/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/NineSlice.h"

namespace engine {

Slider* Slider::create(Node* track, Node* progress, Node* thumb) { return initialised(new Slider, track, progress, thumb); }

bool Slider::init(Node* track, Node* progress, Node* thumb) {
    if (!Control::init() || !track || !progress || !thumb) return false;
    m_progress = progress;
    m_thumb = thumb;
    const Size size(track->getContentSize().width, std::max(track->getContentSize().height, thumb->getContentSize().height));
    setContentSize(size);
    track->setAnchorPoint(Point(0.5f, 0.5f));
    track->setPosition(size.width / 2, size.height / 2);
    progress->setAnchorPoint(Point(0, 0.5f));
    progress->setPosition(0, size.height / 2);
    thumb->setPosition(0, size.height / 2);
    for (Node* part : {track, progress, thumb}) addChild(part);
    needsLayout();
    return true;
}

// Value and range

float Slider::within(float value) const {
    // NaN fails the comparison, so the result is the minimum. If the maximum is below the minimum, the result is always the minimum.
    return value > m_minimum ? std::min(value, std::max(m_minimum, m_maximum)) : m_minimum;
}

void Slider::setValue(float value) {
    m_value = within(value);
    needsLayout();
    sendActionsForControlEvents(ControlEventValueChanged);
}

void Slider::setMinimumValue(float value) {
    m_minimum = value;
    rangeChanged();
}

void Slider::setMaximumValue(float value) {
    m_maximum = value;
    rangeChanged();
}

void Slider::rangeChanged() {
    if (within(m_value) != m_value)
        setValue(m_value);
    else
        needsLayout();
}

void Slider::setLimitMoveValue(float value) {
    m_limitMove = value;
    needsLayout();
}

void Slider::needsLayout() {
    if (!m_thumb) return;
    const float range = m_maximum - m_minimum, width = getContentSize().width;
    const float share = range > 0 ? (m_value - m_minimum) / range : 0;
    m_thumb->setPositionX(m_limitMove + share * (width - 2 * m_limitMove));
    if (auto* slice = dynamic_cast<NineSlice*>(m_progress))
        slice->setPreferredSize(Size(share * width, slice->getContentSize().height));
    else if (m_progress->getContentSize().width > 0)
        m_progress->setScaleX(share * width / m_progress->getContentSize().width);
}

// Touches

bool Slider::ccTouchBegan(Touch* touch) {
    if (!canTakeTouch(touch)) return false;
    setHighlighted(true);
    sliderBegan(locationFromTouch(touch));
    return true;
}

void Slider::ccTouchMoved(Touch* touch) {
    if (isEnabled()) sliderMoved(locationFromTouch(touch));
}

void Slider::ccTouchEnded(Touch* touch) {
    setHighlighted(false);
    sliderEnded(locationFromTouch(touch));
}

void Slider::ccTouchCancelled(Touch* touch) { ccTouchEnded(touch); }

void Slider::sliderBegan(Point location) { setValue(valueForLocation(location)); }
void Slider::sliderMoved(Point location) { setValue(valueForLocation(location)); }
void Slider::sliderEnded(Point) {}

float Slider::valueForLocation(Point location) const {
    const float room = getContentSize().width - 2 * m_limitMove;
    return room > 0 ? m_minimum + (m_maximum - m_minimum) * std::clamp((location.x - m_limitMove) / room, 0.0f, 1.0f) : m_minimum;
}

Point Slider::locationFromTouch(const Touch* touch) const { return convertTouchToNodeSpace(touch); }

}
