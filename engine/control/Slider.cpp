#include "engine/control/Slider.h"

#include <algorithm>
#include <cmath>

namespace engine {

Slider* Slider::create(Node* track, Node* progress, Node* thumb) { return initialised(new Slider, track, progress, thumb); }

bool Slider::init(Node* track, Node* progress, Node* thumb) {
    if (!Control::init() || !track || !progress || !thumb) return false;
    m_track = track;
    m_progress = progress;
    m_thumb = thumb;
    setContentSize(Size(track->getContentSize().width, std::max(track->getContentSize().height, thumb->getContentSize().height)));
    addChild(track);
    addChild(progress);
    addChild(thumb);
    needsLayout();
    return true;
}

void Slider::setValue(float value) {
    m_value = std::isnan(value) ? m_minimum : std::max(m_minimum, std::min(value, m_maximum));
    needsLayout();
    sendActionsForControlEvents(ControlEventValueChanged);
}

void Slider::setMinimumValue(float value) { m_minimum = value; }
void Slider::setMaximumValue(float value) { m_maximum = value; }
void Slider::needsLayout() {}

bool Slider::ccTouchBegan(Touch* touch) {
    if (!canTakeTouch(touch)) return false;
    sliderBegan(locationFromTouch(touch));
    return true;
}
void Slider::ccTouchMoved(Touch* touch) { sliderMoved(locationFromTouch(touch)); }
void Slider::ccTouchEnded(Touch* touch) { sliderEnded(locationFromTouch(touch)); }
void Slider::ccTouchCancelled(Touch* touch) { sliderEnded(locationFromTouch(touch)); }
void Slider::sliderBegan(Point location) { setValue(valueForLocation(location)); }
void Slider::sliderMoved(Point location) { setValue(valueForLocation(location)); }
void Slider::sliderEnded(Point) {}

float Slider::valueForLocation(Point location) const {
    float width = getContentSize().width;
    return width > 0 ? m_minimum + (m_maximum - m_minimum) * location.x / width : m_minimum;
}
Point Slider::locationFromTouch(const Touch* touch) const { return convertTouchToNodeSpace(touch); }

}
