#pragma once

#include "Classes/engine.h"

namespace game {

/// Slider for choosing an amount. The thumb keeps a fixed distance from both ends of the track.
class CCSliderBar : public Slider {
public:
    /// Creates a slider from these images. `track` must already have its final size.
    static CCSliderBar* createSlider(NineSlice* track, Sprite* progress, Sprite* thumb);
    /// Creates a slider of this width with the game's standard images.
    static CCSliderBar* createSlider(float width);
    /// Sets the horizontal scale of the progress image when the slider is at its maximum. If this function is not called, the image then
    /// covers the whole track.
    void setProgressScaleX(float scale);
    /// Adds an image that covers all other parts of the slider, such as a frame.
    void setSliderUpLayer(NineSlice* cover);
    void needsLayout() override;

private:
    float m_progressScale = 0;
};

}
