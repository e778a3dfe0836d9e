#pragma once

#include "engine/action/Action.h"

namespace engine {

/// Runs another action at a varying speed. The curve converts the elapsed part of the duration, from 0 to 1, to the progress of that
/// action.
class Easing : public IntervalAction {
public:
    using Curve = float (*)(float share, float parameter);
    static Easing* create(IntervalAction* inner, Curve curve, float parameter = 0);
    void start(Node* target) override;
    void stop() override;
    void progress(float share) override;
    Action* clone() const override;

private:
    Easing(IntervalAction* inner, Curve curve, float parameter);
    Ref<IntervalAction> m_inner;
    Curve m_curve;
    float m_parameter;
};

/// Defines an easing. `NAME::create(action)` applies it to an action. `parameter` is the steepness of EaseIn, EaseOut and EaseInOut, and
/// the period of the elastic easings; the others ignore it.
#define ENGINE_EASING(NAME, PARAMETER)                                              \
    struct NAME {                                                                   \
        static Easing* create(IntervalAction* inner, float parameter = PARAMETER) { \
            return Easing::create(inner, &NAME::curve, parameter);                  \
        }                                                                           \
        static float curve(float share, float parameter);                           \
    }

ENGINE_EASING(EaseIn, 2.0f);
ENGINE_EASING(EaseOut, 2.0f);
ENGINE_EASING(EaseInOut, 2.0f);
ENGINE_EASING(EaseSineIn, 0.0f);
ENGINE_EASING(EaseSineOut, 0.0f);
ENGINE_EASING(EaseSineInOut, 0.0f);
ENGINE_EASING(EaseExponentialIn, 0.0f);
ENGINE_EASING(EaseExponentialOut, 0.0f);
ENGINE_EASING(EaseExponentialInOut, 0.0f);
ENGINE_EASING(EaseBackIn, 0.0f);
ENGINE_EASING(EaseBackOut, 0.0f);
ENGINE_EASING(EaseBackInOut, 0.0f);
ENGINE_EASING(EaseElasticIn, 0.3f);
ENGINE_EASING(EaseElasticOut, 0.3f);
ENGINE_EASING(EaseElasticInOut, 0.3f);

#undef ENGINE_EASING

}
