#pragma once

#include <array>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/picture/Texture.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {

/// Contents of a skeleton file, which do not change after reading.
struct SkeletonData::Content {
    struct Bone {
        int parent = -1;  // index, −1 for none; parents come before their children
        Point place, scale{1, 1};
        float rotation = 0;
    };

    /// Image that is attached to a bone.
    struct Attachment {
        Ref<SpriteFrame> frame;
        Quad corners;  // in the bone's space
    };

    struct Slot {
        int bone = 0;
        int attachment = -1;  // index of the image that the setup pose shows; −1 for none
        Color4F color;
        bool additive = false;
    };

    /// Keyframe of a track. `way` is the interpolation to the next key: linear, a jump, or a curve that is stored as points.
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
        int target = 0;  // index of a bone, or of a slot for the last two kinds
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
