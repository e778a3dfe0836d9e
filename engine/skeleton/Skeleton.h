#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Node.h"

namespace engine {

/// Bones, pictures and animations from a JSON file and its atlas; shared by all nodes that show it. Both formats are told
/// in data/Skeleton/README.md.
class SkeletonData : public Object {
public:
    /// Null, with one error line, for missing or damaged files.
    static SkeletonData* load(const std::string& json, const std::string& atlas, float scale = 1);
    ~SkeletonData() override;
    /// Seconds; 0 for an unknown name.
    float durationOf(const std::string& animation) const;
    static void purgeCache();

    /// What the file holds; for the engine's own use.
    struct Content;

private:
    friend class SkeletonNode;
    SkeletonData();
    std::unique_ptr<Content> m_content;
};

/// A figure that moves by named animations, on several tracks at once.
class SkeletonNode : public Node {
public:
    static SkeletonNode* createWithData(SkeletonData* data);
    static SkeletonNode* createWithFile(const std::string& json, const std::string& atlas, float scale = 1);
    ~SkeletonNode() override;

    /// Replaces what the track plays. False for an unknown animation.
    bool setAnimation(int track, const std::string& name, bool loop);
    /// Follows when the track's last one has ended, after the delay. A looping one never ends.
    bool addAnimation(int track, const std::string& name, bool loop, float delay = 0);
    void clearTrack(int track);
    void clearTracks();
    /// The pose of the file, until the next frame that plays something.
    void setToSetupPose();
    void setTimeScale(float scale);
    /// After each round of an animation: its track and how often it has run. Keeps nothing alive.
    void setCompleteListener(std::function<void(int track, int loops)> listener);
    SkeletonData* getData() const;
    void setFlipX(bool flip);
    void update(float seconds) override;
    void onEnter() override;
    void draw(Renderer& renderer) override;

    /// For classes that derive from it; false without data.
    bool init(SkeletonData* data);

protected:
    SkeletonNode();

private:
    void advance(int track, unsigned number, float seconds);
    struct State;
    std::unique_ptr<State> m_state;
};

}
