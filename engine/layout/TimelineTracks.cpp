/*
 * Defines which properties and eases a layout can name, and computes a track's value at a given
 * time. Keys and tracks keep pointers into the two static tables, which last as long as the
 * program. Applying a track finds the keys around the time, blends their numbers and passes the
 * result to the property's setter.
 */
#include "engine/layout/TimelineTracks.h"

#include "engine/scene/NineSlice.h"
#include "engine/scene/Sprite.h"

namespace engine {

namespace {
using Kind = TimelineProperty::Kind;

// A node that is neither of these classes stays unchanged.
void setFrame(Node& node, const TimelineValue& value) {
    if (auto* sprite = dynamic_cast<Sprite*>(&node))
        sprite->setSpriteFrame(value.frame);
    else if (auto* slice = dynamic_cast<NineSlice*>(&node))
        slice->setSpriteFrame(value.frame);
}

const TimelineProperty properties[] = {
    {"position", Kind::Place, [](Node& node, const TimelineValue& v) { node.setPosition(Point(v.numbers[0], v.numbers[1])); }},
    {"scale", Kind::Pair, [](Node& node, const TimelineValue& v) { node.setScale(v.numbers[0], v.numbers[1]); }},
    {"rotation", Kind::Number, [](Node& node, const TimelineValue& v) { node.setRotation(v.numbers[0]); }},
    {"opacity", Kind::Number, [](Node& node, const TimelineValue& v) { node.setOpacity(static_cast<int>(std::lround(v.numbers[0]))); }},
    {"color", Kind::Color,
     [](Node& node, const TimelineValue& v) { node.setColor(Color3(int(v.numbers[0]), int(v.numbers[1]), int(v.numbers[2]))); }},
    {"visible", Kind::Flag, [](Node& node, const TimelineValue& v) { node.setVisible(v.numbers[0] != 0); }},
    {"frame", Kind::Frame, setFrame},
    {"skew", Kind::Pair,
     [](Node& node, const TimelineValue& v) {
         node.setSkewX(v.numbers[0]);
         node.setSkewY(v.numbers[1]);
     }},
};

// The last column is passed to the curve as its parameter. "step" has no curve, which `apply`
// treats as a jump.
const TimelineEase eases[] = {
    {"in", EaseIn::curve, 2},
    {"out", EaseOut::curve, 2},
    {"inOut", EaseInOut::curve, 2},
    {"backOut", EaseBackOut::curve, 0},
    {"elasticOut", EaseElasticOut::curve, 0.3f},
    {"step", nullptr, 0},
};
}

const TimelineProperty* TimelineProperty::find(const std::string& name) {
    for (const TimelineProperty& property : properties)
        if (name == property.name) return &property;
    return nullptr;
}

const TimelineEase* TimelineEase::find(const std::string& name) {
    for (const TimelineEase& ease : eases)
        if (name == ease.name) return &ease;
    return nullptr;
}

void TimelineTrack::apply(float time) const {
    // Holds the node while its setter runs; null if the node is gone.
    Ref<Node> target(node.get());
    if (!target || keys.empty()) return;
    std::size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    const TimelineKey& from = keys[next == 0 ? 0 : next - 1];
    bool jumps = property->kind == Kind::Flag || property->kind == Kind::Frame || (from.ease && !from.ease->curve);
    // Before the first key its value already applies, and after the last key that value stays.
    if (next == 0 || next == keys.size() || jumps) return property->set(*target, from.value);

    const TimelineKey& to = keys[next];
    // The divisor is positive even if keys share a time, since `from.time <= time < to.time`. With
    // keys at 1 and 3, time 1.5 gives 0.25, so values 10 and 20 blend to 12.5.
    float share = (time - from.time) / (to.time - from.time);
    if (from.ease) share = from.ease->curve(share, from.ease->parameter);
    TimelineValue value;
    for (std::size_t i = 0; i < value.numbers.size(); ++i)
        value.numbers[i] = from.value.numbers[i] + (to.value.numbers[i] - from.value.numbers[i]) * share;
    property->set(*target, value);
}

}
