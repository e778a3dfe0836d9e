/*
 * Plays the animations of a skeleton on numbered tracks and draws the resulting pose as textured
 * quads. `update` lets waiting animations take over, advances the playing ones, and then rebuilds
 * the pose in a fixed order: `rest` restores the setup pose, `apply` writes the animated values,
 * and `place` turns the bones into transforms. `draw` depends on the slots and transforms left by
 * these steps, so `init` prepares them before the first update. The listener runs in the middle of
 * `update` and may change the tracks, so plays are found again by their number.
 */
#include <cmath>
#include <deque>
#include <map>

#include "engine/render/Renderer.h"
#include "engine/skeleton/Content.h"

namespace engine {

namespace {

constexpr BlendFunc additive{1, 1};

using Content = SkeletonData::Content;

/// Animation that plays or waits in its track.
struct Play {
    // Points into the skeleton's content, which `State::data` keeps alive.
    const Content::Animation* animation;
    bool loops;
    // Seconds to wait after the previous animation has ended; without effect if the track was
    // empty.
    float delay = 0;
    float time = 0;
    // Finished runs that have already been counted for the listener.
    int rounds = 0;
    unsigned number = 0;

    // A looping animation never ends, so animations queued behind it do not start.
    bool hasEnded() const { return !loops && time >= animation->duration; }
};

// `attachment` is an index into the content's attachments; a negative one hides the slot.
struct SlotPose {
    int attachment;
    std::array<float, 4> color;
};

}

struct SkeletonNode::State {
    Ref<SkeletonData> data;
    const Content* content = nullptr;
    std::map<int, std::deque<Play>> tracks;  // by track number; the first animation of a track plays, the others wait
    std::function<void(int, int)> completed;
    std::vector<Content::Bone> bones;
    std::vector<SlotPose> slots;
    // One transform per bone, from the bone to the skeleton, as computed by the last `place`.
    std::vector<Transform> places;
    float timeScale = 1;
    bool flipX = false;
    unsigned plays = 0;

    void rest();
    void apply(const Play& play);
    void place();
};

/// Resets bones and slots to the setup pose.
void SkeletonNode::State::rest() {
    bones = content->bones;
    slots.clear();
    for (const auto& slot : content->slots) slots.push_back({slot.attachment, {slot.color.r, slot.color.g, slot.color.b, slot.color.a}});
}

// Values are combined with the setup pose, not with the current one. If two animations move the
// same bone in the same way, the one applied later replaces the other.
void SkeletonNode::State::apply(const Play& play) {
    const float length = play.animation->duration;
    // At time 5, a loop of length 2 shows time 1, while an animation that does not loop holds its
    // end at 2. A loop of length 0 must not reach `fmod`, which would return NaN.
    const float time = play.loops && length > 0 ? std::fmod(play.time, length) : std::min(play.time, length);
    using Kind = Content::Track::Kind;
    for (const auto& track : play.animation->tracks) {
        const auto values = track.at(time);
        const auto target = static_cast<std::size_t>(track.target);
        switch (track.kind) {
            case Kind::Rotate: bones[target].rotation = content->bones[target].rotation + values[0]; break;
            case Kind::Translate: bones[target].place = content->bones[target].place + Point(values[0], values[1]); break;
            case Kind::Scale:
                bones[target].scale = {content->bones[target].scale.x * values[0], content->bones[target].scale.y * values[1]};
                break;
            case Kind::Attachment: slots[target].attachment = static_cast<int>(values[0]); break;
            case Kind::Color: slots[target].color = values; break;
        }
    }
}

// Parents must come before their children in `bones`, because a child uses the transform its
// parent got earlier in the same pass.
void SkeletonNode::State::place() {
    places.resize(bones.size());
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const auto& bone = bones[i];
        const float angle = bone.rotation * 0.01745329f, c = std::cos(angle), s = std::sin(angle);
        // The bone's own scale works first, then its rotation, then its offset from the parent.
        const Transform own{c * bone.scale.x, s * bone.scale.x, -s * bone.scale.y, c * bone.scale.y, bone.place.x, bone.place.y};
        places[i] = bone.parent < 0 ? own : places[static_cast<std::size_t>(bone.parent)] * own;
    }
}

// Creation

SkeletonNode::SkeletonNode() : m_state(new State) {}
SkeletonNode::~SkeletonNode() = default;

SkeletonNode* SkeletonNode::createWithData(SkeletonData* data) { return initialised(new SkeletonNode, data); }

SkeletonNode* SkeletonNode::createWithFile(const std::string& json, const std::string& atlas, float scale) {
    return createWithData(SkeletonData::load(json, atlas, scale));
}

bool SkeletonNode::init(SkeletonData* data) {
    if (!data || !Node::init()) return false;
    m_state->data = data;
    m_state->content = data->m_content.get();
    // Needs `content`, so it comes last. It also fills `places`, which `draw` reads even if no
    // update has run yet.
    setToSetupPose();
    return true;
}

// Playing animations

bool SkeletonNode::setAnimation(int track, const std::string& name, bool loop) {
    // The track is cleared before the name is looked up, so an unknown name returns false and
    // leaves the track empty.
    clearTrack(track);
    return addAnimation(track, name, loop);
}

bool SkeletonNode::addAnimation(int track, const std::string& name, bool loop, float delay) {
    const auto& animations = m_state->content->animations;
    const auto found = animations.find(name);
    if (found == animations.end()) return false;
    Play play{&found->second, loop};
    play.delay = delay;
    play.number = ++m_state->plays;
    m_state->tracks[track].push_back(play);
    return true;
}

void SkeletonNode::clearTrack(int track) { m_state->tracks.erase(track); }
// With no tracks left, `update` does not touch the pose: the skeleton freezes as it is until
// `setToSetupPose` or a new animation.
void SkeletonNode::clearTracks() { m_state->tracks.clear(); }

void SkeletonNode::setToSetupPose() {
    m_state->rest();
    m_state->place();
}

// Scales the playing time of animations, but not the delays between them.
void SkeletonNode::setTimeScale(float scale) { m_state->timeScale = scale; }
void SkeletonNode::setCompleteListener(std::function<void(int, int)> listener) { m_state->completed = std::move(listener); }
SkeletonData* SkeletonNode::getData() const { return m_state->data; }
void SkeletonNode::setFlipX(bool flip) { m_state->flipX = flip; }

void SkeletonNode::onEnter() {
    Node::onEnter();
    scheduleUpdate();
}

void SkeletonNode::update(float seconds) {
    const Ref<SkeletonNode> keep(this);  // keeps this node alive if the listener removes it
    State& state = *m_state;
    // A copy of what plays now, because a listener called by `advance` may change `tracks` while
    // this list is being walked.
    std::vector<std::pair<int, unsigned>> playing;
    // Delays count down in unscaled seconds. With a delay of 0.05 and frames of 0.02, the next
    // animation starts in the third frame after the end; until then the ended one stays in front
    // and holds its last pose.
    for (auto& [track, plays] : state.tracks) {
        // The next animation of a track starts when the current one has ended and the delay after it is over.
        if (plays.size() > 1 && plays[0].hasEnded() && (plays[1].delay -= seconds) <= 0) plays.pop_front();
        if (!plays.empty()) playing.emplace_back(track, plays[0].number);
    }
    for (const auto& [track, number] : playing) advance(track, number, seconds * state.timeScale);
    if (state.tracks.empty()) return;
    // Without this reset, bones that are no longer animated would keep their last animated values.
    state.rest();
    // The map is sorted, so tracks with higher numbers are applied later and win.
    for (const auto& [track, plays] : state.tracks)
        if (!plays.empty()) state.apply(plays[0]);
    state.place();
}

/// Advances the current animation of a track. Calls the listener after each run of the animation; the listener may change the animations.
void SkeletonNode::advance(int track, unsigned number, float seconds) {
    // Finds the play again, or returns null if it has been removed or replaced. The pointer must
    // not be kept across a listener call.
    const auto current = [this, track = track, number = number]() -> Play* {
        const auto found = m_state->tracks.find(track);
        return found != m_state->tracks.end() && !found->second.empty() && found->second[0].number == number ? &found->second[0] : nullptr;
    };
    Play* play = current();
    // The test of `rounds` lets an animation of length 0, which has ended from the start, still
    // report its one run.
    if (!play || (play->hasEnded() && play->rounds > 0)) return;
    play->time += seconds;
    const float length = std::max(0.01f, play->animation->duration);
    // A loop of length 2 at time 5 has finished 2 runs; if none was reported yet, the listener is
    // called with 1 and then 2.
    const int rounds = play->loops ? static_cast<int>(play->time / length) : play->hasEnded();
    while (play && play->rounds < rounds) {
        const int done = ++play->rounds;
        // Calls a copy, because the listener may replace itself through `setCompleteListener`
        // while it runs.
        const auto listener = m_state->completed;
        if (listener) listener(track, done);
        play = current();
    }
}

void SkeletonNode::draw(Renderer& renderer) {
    const State& state = *m_state;
    const Color3 tint = getDisplayedColor();
    const auto opacity = static_cast<float>(getDisplayedOpacity());
    if (opacity == 0) return;
    const float side = state.flipX ? -1 : 1;
    // `rest` adds one pose per slot of the content, so both lists share the index. Later slots are
    // drawn over earlier ones.
    for (std::size_t i = 0; i < state.slots.size(); ++i) {
        const SlotPose& slot = state.slots[i];
        if (slot.attachment < 0) continue;
        const auto& attachment = state.content->attachments[static_cast<std::size_t>(slot.attachment)];
        const Transform& place = state.places[static_cast<std::size_t>(state.content->slots[i].bone)];
        const float alpha = slot.color[3] * opacity;
        // Multiplies the colour by the opacity. With slot red 0.5, slot alpha 0.5, full tint and
        // opacity 255, `alpha` is 127.5 and red becomes 63.
        const auto part = [&slot, alpha](std::size_t index, int by) {
            return static_cast<int>(slot.color[index] * alpha * static_cast<float>(by) / 255);
        };
        const Color4 color(part(0, tint.r), part(1, tint.g), part(2, tint.b), static_cast<int>(alpha));
        // Works on a copy, since the corners in the content must stay in the bone's coordinates
        // for the next frame.
        Quad quad = attachment.corners;
        for (Vertex& corner : quad) {
            const Point at = place.apply({corner.x, corner.y});
            corner.x = at.x * side;
            corner.y = at.y;
            corner.color = color;
        }
        renderer.draw(quad, attachment.frame->getTexture(), state.content->slots[i].additive ? additive : BlendFunc());
    }
}

}
