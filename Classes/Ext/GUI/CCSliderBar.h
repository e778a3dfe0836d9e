#pragma once

#include "Classes/engine.h"

namespace game {

/// Slider for choosing an amount.
class CCSliderBar : public Slider {
public:
    /// Creates a slider from these images. `track` must already have its final size.
    static CCSliderBar* createSlider(NineSlice* track, Sprite* progress, Sprite* thumb);
    /// Creates a slider of this width with the game's standard images. Its thumb keeps a distance from both ends of the track.
    static CCSliderBar* createSlider(float width);
    /// Sets the horizontal scale that the progress image has when the slider is at its maximum. By default, the image covers the whole
    /// track at the maximum.
    void setProgressScaleX(float scale);
    /// Adds an image that covers all other parts of the slider, such as a frame.
    void setSliderUpLayer(NineSlice* cover);
    void needsLayout() override;

private:
    float m_progressScale = 0;
};

}
