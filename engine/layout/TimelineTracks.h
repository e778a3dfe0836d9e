#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/action/Easing.h"
#include "engine/base/Object.h"
#include "engine/control/Control.h"
#include "engine/picture/Texture.h"

namespace engine {

/// What a track sets on its node at one moment.
struct TimelineValue {
    std::array<float, 3> numbers{};
    Ref<SpriteFrame> frame;
};

/// The pace on the way from one key to the next.
struct TimelineEase {
    const char* name;
    /// Null stands still until the next key.
    Easing::Curve curve;
    float parameter;
    /// Null for an unknown name.
    static const TimelineEase* find(const std::string& name);
};

struct TimelineKey {
    float time = 0;
    TimelineValue value;
    /// Null is an even pace.
    const TimelineEase* ease = nullptr;
};

/// A property that tracks can drive.
struct TimelineProperty {
    enum class Kind { Number, Pair, Place, Color, Flag, Frame };
    const char* name;
    Kind kind;
    void (*set)(Node& node, const TimelineValue& value);
    /// Null for an unknown name.
    static const TimelineProperty* find(const std::string& name);
};

/// Drives one property of one node, wherever that node stands.
struct TimelineTrack {
    Weak<Node> node;
    const TimelineProperty* property;
    std::vector<TimelineKey> keys;
    void apply(float time) const;
};

/// Something that happens at a time: a call or a sound.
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
    /// In the order of their times.
    std::vector<TimelineEvent> events;
};

}
