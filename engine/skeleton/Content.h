#pragma once

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/picture/Texture.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {

/// What a skeleton file holds, read once and never changed.
struct SkeletonData::Content {
    struct Bone {
        int parent = -1;  // stands before its children
        Point place, scale{1, 1};
        float rotation = 0;
    };

    /// A picture on a bone.
    struct Attachment {
        Ref<SpriteFrame> frame;
        Quad corners;  // in the bone's space
    };

    struct Slot {
        int bone = 0;
        int attachment = -1;  // shown at rest
        Color4F color;
        bool additive = false;
    };

    /// The way to the next key: straight, a jump, or a curve kept as points on equal steps.
    struct Key {
        enum class Way { Linear, Stepped, Curved };
        static constexpr int steps = 10;
        float time = 0;
        std::array<float, 4> values{};
        Way way = Way::Linear;
        std::array<Point, steps + 1> curve;
        float share(float linear) const;
    };

    struct Track {
        enum class Kind { Rotate, Translate, Scale, Attachment, Color };
        Kind kind = Kind::Rotate;
        int target = 0;  // a bone, or a slot for the last two
        std::vector<Key> keys;
        std::array<float, 4> at(float time) const;
    };

    struct Animation {
        float duration = 0;
        std::vector<Track> tracks;
    };

    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Attachment> attachments;
    std::unordered_map<std::string, Animation> animations;
};

}
