#pragma once

#include "Classes/engine.h"

namespace game {

/// Slider for choosing an amount. The thumb stays a fixed distance, the limit-move value, away from both ends of the track.
class CCSliderBar : public Slider {
public:
    /// `track` must already have its final size.
    static CCSliderBar* createSlider(NineSlice* track, Sprite* progress, Sprite* thumb);
    /// Creates a slider with the game's standard images.
    static CCSliderBar* createSlider(float width);
    /// Sets the horizontal scale that the progress image has at the slider's maximum value. Without a call, the image then covers the whole
    /// track.
    void setProgressScaleX(float scale);
    /// Adds an image on top of all other parts.
    void setSliderUpLayer(NineSlice* cover);
    void needsLayout() override;

private:
    float m_progressScale = 0;
};

}
