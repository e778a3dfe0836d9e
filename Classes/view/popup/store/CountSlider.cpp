/*
 * Turns a slider's fraction into a whole number and back. The slider's value is the count divided
 * by the maximum, and both `setCount()` and a drag report through `moveSlider()`.
 */
#include "Classes/view/popup/store/CountSlider.h"

#include "Classes/Ext/GUI/CCSliderBar.h"

namespace game {

CountSlider* CountSlider::addTo(Node* holder, int maximum, std::function<void(int)> changed) {
    CountSlider* self = initialised(new CountSlider);
    const Size size = holder->getContentSize();
    // At least 1, so the division below and the range for `std::clamp` stay valid.
    self->m_maximum = std::max(1, maximum);
    self->m_changed = std::move(changed);
    self->m_slider = CCSliderBar::createSlider(size.width);
    self->m_slider->setMinimumValue(1.0f / static_cast<float>(self->m_maximum));
    self->m_slider->setPosition(size.width / 2, size.height / 2);
    self->m_slider->addTarget(self, &CountSlider::moveSlider, ControlEventValueChanged);
    self->addChild(self->m_slider);
    holder->addChild(self);
    return self;
}

/// Stores the count apart from the slider's value, which is not precise enough for large numbers.
void CountSlider::setCount(int count) {
    m_count = std::clamp(count, 1, m_maximum);
    m_isSetting = true;
    m_slider->setValue(static_cast<float>(m_count) / static_cast<float>(m_maximum));
    m_isSetting = false;
}

void CountSlider::moveSlider(Object*, ControlEvent) {
    // A value set by `setCount()` is not converted back: as a float, 99999999 / 100000000 becomes
    // 1 and would give 100000000.
    if (!m_isSetting)
        m_count = std::clamp(static_cast<int>(std::lround(static_cast<double>(m_slider->getValue()) * m_maximum)), 1, m_maximum);
    m_changed(m_count);
}

}
