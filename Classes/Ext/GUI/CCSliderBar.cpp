/*
 * Assembles a slider from given or standard images. If a progress scale is set, each layout also
 * stretches the progress image in proportion to the value, after the engine's own layout has run.
 */
#include "Classes/Ext/GUI/CCSliderBar.h"

#include "Classes/Ext/CCLoadSprite.h"

namespace game {

namespace {
constexpr int trackOrder = -1000, coverOrder = 100;
constexpr float usualTrackHeight = 22, usualProgressHeight = 16, usualMargin = 20;
}

CCSliderBar* CCSliderBar::createSlider(NineSlice* track, Sprite* progress, Sprite* thumb) {
    CCSliderBar* slider = initialised(new CCSliderBar, track, progress, thumb);
    if (slider) track->setZOrder(trackOrder);
    return slider;
}

CCSliderBar* CCSliderBar::createSlider(float width) {
    NineSlice* track = CCLoadSprite::createScale9Sprite("bar_back.png");
    track->setContentSize(width, usualTrackHeight);
    NineSlice* progress = CCLoadSprite::createScale9Sprite("bar_green.png");
    progress->setContentSize(0, usualProgressHeight);
    CCSliderBar* slider = initialised(new CCSliderBar, track, progress, CCLoadSprite::createSprite("slider_knob.png"));
    slider->setLimitMoveValue(usualMargin);
    return slider;
}

void CCSliderBar::setProgressScaleX(float scale) {
    m_progressScale = scale;
    // Applies the new scale to the present value at once.
    needsLayout();
}

void CCSliderBar::setSliderUpLayer(NineSlice* cover) { addChild(cover, coverOrder); }

void CCSliderBar::needsLayout() {
    Slider::needsLayout();
    // Without a positive scale, the engine's layout of the progress image stands.
    if (m_progressScale <= 0) return;
    const float range = getMaximumValue() - getMinimumValue();
    // In a range from 0 to 200 with a scale of 2, the value 50 gives 0.5. An empty range gives 0,
    // which avoids a division by zero.
    getProgress()->setScaleX(range > 0 ? (getValue() - getMinimumValue()) / range * m_progressScale : 0);
}

}
