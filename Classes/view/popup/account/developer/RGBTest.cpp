#include "Classes/view/popup/account/developer/RGBTest.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCSliderBar.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
constexpr float width = 400, rowHeight = 70, fullCircle = 360;
enum Row { BrightnessRow, SaturationRow, HueRow, NumbersRow, PatchRow, RowCount };

const EnterView<RGBTest> s_entry("RGBTest", [] { return RGBTest::create(); });

Point middleOf(int row) { return {width / 2, (static_cast<float>(row) + 0.5f) * rowHeight}; }
}

RGBTest* RGBTest::create() { return initialised(new RGBTest); }

bool RGBTest::init() {
    if (!Node::init()) return false;
    setContentSize(width, RowCount * rowHeight);
    m_patch = ColorLayer::create(Color4(WHITE), width, rowHeight);
    m_patch->setPosition(0, PatchRow * rowHeight);
    addChild(m_patch);
    m_numbers = CCLabelZD::create("");
    m_numbers->setPosition(middleOf(NumbersRow));
    addChild(m_numbers);
    m_hue = addSlider(HueRow, fullCircle);
    m_saturation = addSlider(SaturationRow, 1);
    m_brightness = addSlider(BrightnessRow, 1);
    showColor(nullptr, ControlEventValueChanged);
    return true;
}

Slider* RGBTest::addSlider(int row, float maximum) {
    Slider* slider = CCSliderBar::createSlider(width);
    slider->setMaximumValue(maximum);
    slider->setValue(maximum / 2);
    slider->setAnchorPoint({0.5f, 0.5f});
    slider->setPosition(middleOf(row));
    slider->addTarget(this, &RGBTest::showColor, ControlEventValueChanged);
    addChild(slider);
    return slider;
}

void RGBTest::showColor(Object*, ControlEvent) {
    const Color3 color = CCCommonUtils::covertHSBToRGB(m_hue->getValue(), m_saturation->getValue(), m_brightness->getValue());
    m_patch->setColor(color);
    m_numbers->setString(text::format("%d, %d, %d", color.r, color.g, color.b));
}

}
