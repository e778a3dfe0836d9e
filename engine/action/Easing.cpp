/*
 * Changes the pace of an interval action by bending its progress through a curve. `Easing` takes
 * over the inner action's duration and forwards start and stop to it, but drives it only through
 * `progress`, so the inner action's own timing is not used. The curves are plain functions without
 * state; many "out" and "in-out" curves are derived from an "in" curve by `mirrored` and
 * `bothEnds`.
 */
#include "engine/action/Easing.h"

#include <cmath>

namespace engine {

namespace {
constexpr float pi = 3.14159265f;
constexpr float overshoot = 1.70158f;

using Curve = Easing::Curve;

/// Returns the value of the "out" curve that belongs to an "in" curve. It ends in the way in which the "in" curve begins, usually slowly.
float mirrored(Curve in, float share, float parameter) { return 1 - in(1 - share, parameter); }
float bothEnds(Curve in, float share, float parameter) {
    return share < 0.5f ? in(share * 2, parameter) / 2 : 1 - in(2 - share * 2, parameter) / 2;
}
}

Easing::Easing(IntervalAction* inner, Curve curve, float parameter)
    : IntervalAction(inner->getDuration()), m_inner(inner), m_curve(curve), m_parameter(parameter) {}

Easing* Easing::create(IntervalAction* inner, Curve curve, float parameter) {
    // The constructor reads the duration from `inner`, so null has to be caught before it.
    if (!inner) return nullptr;
    auto* easing = new Easing(inner, curve, parameter);
    easing->autorelease();
    return easing;
}

void Easing::start(Node* target) {
    IntervalAction::start(target);
    m_inner->start(target);
}

void Easing::stop() {
    m_inner->stop();
    IntervalAction::stop();
}

void Easing::progress(float share) { m_inner->progress(m_curve(share, m_parameter)); }

Action* Easing::clone() const { return create(static_cast<IntervalAction*>(m_inner->clone()), m_curve, m_parameter); }

float EaseIn::curve(float share, float rate) { return std::pow(share, rate); }
// This is the inverse of EaseIn, not its mirror: at rate 2, share 0.25 gives 0.5, where `mirrored`
// would give 0.4375.
float EaseOut::curve(float share, float rate) { return std::pow(share, 1 / rate); }
float EaseInOut::curve(float share, float rate) { return bothEnds(EaseIn::curve, share, rate); }

float EaseSineIn::curve(float share, float) { return share >= 1 ? 1 : 1 - std::cos(share * pi / 2); }
float EaseSineOut::curve(float share, float) { return mirrored(EaseSineIn::curve, share, 0); }
float EaseSineInOut::curve(float share, float) { return share >= 1 ? 1 : (1 - std::cos(share * pi)) / 2; }

// The power alone would give 2^−10, about 0.001, at share 0, so the start is set to exactly 0.
float EaseExponentialIn::curve(float share, float) { return share <= 0 ? 0 : std::pow(2.0f, 10 * (share - 1)); }
float EaseExponentialOut::curve(float share, float) { return mirrored(EaseExponentialIn::curve, share, 0); }
float EaseExponentialInOut::curve(float share, float) { return bothEnds(EaseExponentialIn::curve, share, 0); }

// The result is negative until share reaches about 0.63; at 0.5 it is about −0.088. The inner
// action must therefore accept progress outside 0 to 1.
float EaseBackIn::curve(float share, float) { return share >= 1 ? 1 : share * share * ((overshoot + 1) * share - overshoot); }
float EaseBackOut::curve(float share, float) { return mirrored(EaseBackIn::curve, share, 0); }
float EaseBackInOut::curve(float share, float) { return bothEnds(EaseBackIn::curve, share, 0); }

// A sine wave that grows towards the end, one swing per `period` of share. The shift by a quarter
// period makes the wave reach exactly its peak at share 1, where the result is 1. A period of 0 or
// less gives linear progress and avoids the division by zero.
float EaseElasticIn::curve(float share, float period) {
    if (share <= 0 || share >= 1 || period <= 0) return share;
    return -std::pow(2.0f, 10 * (share - 1)) * std::sin((share - 1 - period / 4) * 2 * pi / period);
}
float EaseElasticOut::curve(float share, float period) { return mirrored(EaseElasticIn::curve, share, period); }
float EaseElasticInOut::curve(float share, float period) { return bothEnds(EaseElasticIn::curve, share, period); }

}
