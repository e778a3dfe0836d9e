/*
 * Checks the values that sliders and switches report and where their thumbs end up. Listening
 * gathers the reports of both controls in one list of numbers, with 1 and 0 for a switch that is
 * on or off. The helpers build each control from plain white frames and centre it on (300, 400),
 * so that touch positions translate directly into values.
 */
#include "engine/control/Slider.h"

#include <limits>

#include "engine/picture/Texture.h"
#include "engine/scene/NineSlice.h"
#include "engine/scene/Scene.h"
#include "tests/support/Stage.h"

namespace engine {

namespace {

class Listening : public Node {
public:
    void hear(Object* sender, ControlEvent event) {
        EXPECT_EQ(event, ControlEventValueChanged);
        if (auto* slider = dynamic_cast<Slider*>(sender)) values.push_back(slider->getValue());
        if (auto* onOff = dynamic_cast<Switch*>(sender)) values.push_back(onOff->isOn());
    }
    std::vector<float> values;
};

NineSlice* frame(float width, float height) {
    NineSlice* slice = NineSlice::createWithSpriteFrame(FrameCache::shared()->whiteFrame());
    slice->setPreferredSize(Size(width, height));
    return slice;
}

template <class Touched>
Touched* shown(Touched* control, Listening* listener, Node* parent) {
    control->addTarget(listener, &Listening::hear, ControlEventValueChanged);
    control->setPosition(300, 400);
    parent->addChild(control);
    return control;
}

}

class Sliders : public Stage {
protected:
    Ref<Listening> m_listener = adopt(new Listening);
    /// The slider covers x = 200 to 400 in the window.
    Slider* m_slider = shown(Slider::create(frame(200, 20), frame(200, 20), frame(40, 40)), m_listener.get(), scene());
};

TEST_F(Sliders, SetValueReportsEvenTheSameValue) {
    const float none = std::numeric_limits<float>::quiet_NaN();
    // Values are held between 0 and 1, so 2 becomes 1 and -1 becomes 0. NaN, which fails every
    // comparison, must end as 0 too.
    for (const float value : {0.5f, 0.5f, 2.0f, -1.0f, none}) m_slider->setValue(value);
    EXPECT_EQ(m_listener->values, (std::vector<float>{0.5f, 0.5f, 1, 0, 0}));
}

TEST_F(Sliders, ValuesStayInARangeThatMayBeEmpty) {
    m_slider->setValue(0.5f);
    m_slider->setMinimumValue(0.1f);
    EXPECT_EQ(m_listener->values.size(), 1u) << "the value did not change";
    // Minimum and maximum are now both 1. This pushes the value from 0.5 to 1 and reports it; the
    // later 0.3 and the touch each report 1 again.
    m_slider->setMinimumValue(1);
    m_slider->setValue(0.3f);
    touchDown({250, 400});
    touchUp({250, 400});
    EXPECT_EQ(m_listener->values, (std::vector<float>{0.5f, 1, 1, 1}));
    EXPECT_EQ(m_slider->getThumb()->getPositionX(), 0);
}

TEST_F(Sliders, TheThumbFollowsTheTouch) {
    // Keeps the thumb 20 points from either end, so the value spans the 160 points between 220 and
    // 380: (340 - 220) / 160 = 0.75.
    m_slider->setLimitMoveValue(20);
    touchDown({260, 400});
    for (const auto& [x, value] : {std::pair(300.0f, 0.5f), {340, 0.75f}, {600, 1}, {0, 0}}) {
        // The touch is 100 points above the slider, yet the drag goes on and only x counts.
        touchMove({x, 500});
        EXPECT_FLOAT_EQ(m_listener->values.back(), value);
        const float thumb = m_slider->getThumb()->getPositionX() + 200;
        EXPECT_FLOAT_EQ(thumb, std::clamp(x, 220.0f, 380.0f));
        EXPECT_FLOAT_EQ(m_slider->getProgress()->getContentSize().width, value * 200);
    }
    touchUp({0, 500});
    touchMove({300, 400});
    m_slider->setEnabled(false);
    tap({300, 400});
    EXPECT_EQ(m_listener->values.back(), 0) << "no change after the end of the touch, or while disabled";
}

TEST_F(Sliders, SwitchesReportOnlyTaps) {
    // The switch takes the same place, where the slider would otherwise lie under its touches.
    m_slider->removeFromParent();
    Switch* onOff = shown(Switch::create(frame(80, 30), frame(80, 30), frame(30, 30)), m_listener.get(), scene());
    EXPECT_TRUE(onOff->isOn());
    onOff->setOn(false);
    EXPECT_TRUE(m_listener->values.empty());
    // Half the thumb's width of 30 when off; when on, 80 - 15 = 65.
    EXPECT_EQ(onOff->getChildren().back()->getPositionX(), 15);
    tap(onOff);
    seconds(0.2f);
    EXPECT_EQ(onOff->getChildren().back()->getPositionX(), 65);
    tap(onOff);
    touchDown({300, 400});
    // Released outside the switch, so the touch changes and reports nothing.
    touchUp({10, 10});
    EXPECT_EQ(m_listener->values, (std::vector<float>{1, 0}));
}

}
