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
    /// Sets the horizontal scale of the progress image at the maximum value. Until this is set, the image covers the whole track at the
    /// maximum.
    void setProgressScaleX(float scale);
    /// Adds an image on top of all other parts.
    void setSliderUpLayer(NineSlice* cover);
    void needsLayout() override;

private:
    float m_progressScale = 0;
};

}
