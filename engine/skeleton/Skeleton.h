#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Node.h"

namespace engine {

/// Bones, images and animations from a JSON file and its atlas, shared by all nodes that show them. data/Skeleton/README.md describes both
/// formats.
class SkeletonData : public Object {
public:
    /// Returns null and logs one error if a file is missing or damaged.
    static SkeletonData* load(const std::string& json, const std::string& atlas, float scale = 1);
    ~SkeletonData() override;
    /// Returns the duration in seconds; 0 for an unknown name.
    float durationOf(const std::string& animation) const;
    static void purgeCache();

    /// Contents of the file, for use within the engine.
    struct Content;

private:
    friend class SkeletonNode;
    SkeletonData();
    std::unique_ptr<Content> m_content;
};

/// Animated figure. It plays named animations, on several tracks at once.
class SkeletonNode : public Node {
public:
    static SkeletonNode* createWithData(SkeletonData* data);
    static SkeletonNode* createWithFile(const std::string& json, const std::string& atlas, float scale = 1);
    ~SkeletonNode() override;

    /// Plays an animation on a track, instead of the track's current and queued animations. If the animation is unknown, returns false and
    /// leaves the track empty.
    bool setAnimation(int track, const std::string& name, bool loop);
    /// Queues an animation. It starts at once on an empty track, otherwise `delay` seconds after the others have ended. A looping animation
    /// never ends. Returns false if the animation is unknown.
    bool addAnimation(int track, const std::string& name, bool loop, float delay = 0);
    void clearTrack(int track);
    void clearTracks();
    /// Shows the setup pose, which the file defines. It stays only while all tracks are empty: an animation that has ended still shows its
    /// last pose.
    void setToSetupPose();
    void setTimeScale(float scale);
    /// Sets a function that is called after each run of an animation, with the track and the number of runs so far. Objects that the
    /// function uses are not kept alive.
    void setCompleteListener(std::function<void(int track, int loops)> listener);
    SkeletonData* getData() const;
    void setFlipX(bool flip);
    void update(float seconds) override;
    void onEnter() override;
    void draw(Renderer& renderer) override;

    /// Initialises a node of a subclass. Returns false if `data` is null.
    bool init(SkeletonData* data);

protected:
    SkeletonNode();

private:
    void advance(int track, unsigned number, float seconds);
    struct State;
    std::unique_ptr<State> m_state;
};

}
