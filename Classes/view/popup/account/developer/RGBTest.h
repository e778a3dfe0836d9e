#pragma once

#include "Classes/engine.h"

namespace game {

class CCLabelZD;

/// For trying colours: sliders for hue, saturation and brightness under a patch of the result and its numbers.
class RGBTest : public Node {
public:
    static RGBTest* create();
    bool init() override;

private:
    Slider* addSlider(int row, float maximum);
    void showColor(Object* sender, ControlEvent event);

    Slider *m_hue = nullptr, *m_saturation = nullptr, *m_brightness = nullptr;
    ColorLayer* m_patch = nullptr;
    CCLabelZD* m_numbers = nullptr;
};

}
