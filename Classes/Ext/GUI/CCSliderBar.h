#pragma once

#include "Classes/engine.h"

namespace game {

/// The slider for amounts: a stretched track, and a thumb that keeps the limit-move value away from both ends.
class CCSliderBar : public Slider {
public:
    /// The track has its final size already.
    static CCSliderBar* createSlider(NineSlice* track, Sprite* progress, Sprite* thumb);
    /// In the game's usual look.
    static CCSliderBar* createSlider(float width);
    /// How far the progress picture is stretched at the maximum; until it is set, over the whole track.
    void setProgressScaleX(float scale);
    /// Lies over all other parts.
    void setSliderUpLayer(NineSlice* cover);
    void needsLayout() override;

private:
    float m_progressScale = 0;
};

}
