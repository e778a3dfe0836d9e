#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/action/Easing.h"
#include "engine/base/Object.h"
#include "engine/control/Control.h"
#include "engine/picture/Texture.h"

namespace engine {

/// Value that a track sets on its node at one moment.
struct TimelineValue {
    std::array<float, 3> numbers{};
    Ref<SpriteFrame> frame;
};

/// Easing between one key and the next.
struct TimelineEase {
    const char* name;
    /// Curve that converts the elapsed part of the time between two keys to progress. Null for no interpolation: the value changes only at
    /// the next key.
    Easing::Curve curve;
    float parameter;
    /// Returns null for an unknown name.
    static const TimelineEase* find(const std::string& name);
};

struct TimelineKey {
    float time = 0;
    TimelineValue value;
    /// Easing from this key to the next; null for linear interpolation.
    const TimelineEase* ease = nullptr;
};

/// Property of a node that tracks can animate.
struct TimelineProperty {
    enum class Kind { Number, Pair, Place, Color, Flag, Frame };
    const char* name;
    Kind kind;
    void (*set)(Node& node, const TimelineValue& value);
    /// Returns null for an unknown name.
    static const TimelineProperty* find(const std::string& name);
};

/// Animates one property of one node, even after the node has been moved to another parent.
struct TimelineTrack {
    Weak<Node> node;
    const TimelineProperty* property;
    std::vector<TimelineKey> keys;
    void apply(float time) const;
};

/// Call of a method, or a sound, at a time within a timeline.
struct TimelineEvent {
    float time = 0;
    Weak<Object> target;
    ControlMethod method = nullptr;
    std::string sound;
};

struct Timeline {
    std::string name, next;
    float length = 0;
    bool autoplay = false;
    std::vector<TimelineTrack> tracks;
    /// Sorted by time.
    std::vector<TimelineEvent> events;
};

}
