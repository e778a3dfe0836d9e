#pragma once

// Nodes with skeleton animations, such as the monsters on the world map.

#include <map>
#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"
#include "engine/skeleton/Skeleton.h"

namespace game {

/// Cache for the data of skeleton animations. Each file is read only once, with the atlas and scale of the first request.
class ZDSkeletonDataManager : public Object {
public:
    static ZDSkeletonDataManager* shared();
    /// Clears the cache. Nodes that already use the data keep it.
    static void purge();
    /// Returns the data from the cache, or reads it from the files. Returns null if the files cannot be read. A scale of 0 means the
    /// original size.
    SkeletonData* getSkeletonData(const std::string& json, const std::string& atlas, float scale);

private:
    std::map<std::string, CCSafeObject<SkeletonData>> m_data;
};

/// Skeleton animation with data from the `ZDSkeletonDataManager`.
class ZDSkeletonAnimation : public SkeletonNode {
public:
    /// Creates a skeleton animation from these files. Returns null if they cannot be read.
    static ZDSkeletonAnimation* create(const std::string& json, const std::string& atlas, float scale = 1);
    bool getVisibleStop() const { return m_visibleStop; }
    void setVisibleStop(bool stops) { m_visibleStop = stops; }

private:
    bool m_visibleStop = true;
};

/// Node that contains a skeleton animation and can call a function when the animation ends.
class ZDSkeletonNode : public Node {
public:
    void cleanup() override;
    /// Returns the skeleton animation, or null if it has not been created yet.
    ZDSkeletonAnimation* getSkeletonAnimation() const { return m_animation; }

protected:
    CCSafeObject<ZDSkeletonAnimation> m_animation;
    CCSafeObject<Callback> m_completed;
};

/// Parent node of many skeleton animations. Draws only those that are near the window. They are drawn directly after each other, so that
/// the renderer can combine them into one call.
class ZDSkeletonBatchLayer : public Node {
public:
    static ZDSkeletonBatchLayer* create();
    void visit(Renderer& renderer) override;
};

/// A monster on the world map.
class ZDFieldMonsterNode : public ZDSkeletonNode {
public:
    enum State { Attack = 13, Death = 15, Standby = 17 };
    static ZDFieldMonsterNode* create();
    /// Returns true if there is a skeleton file for the monster with this name.
    static bool isSkeExit(const std::string& name);
    /// Plays the monster's animation for `state`. Each round takes one second. `completed` runs once, after `count` rounds. Returns null if
    /// the files are missing.
    ZDSkeletonAnimation* setSkeletonState(const std::string& name, int state, int, bool loop, Callback* completed = nullptr, int count = 1);

private:
    bool build(const std::string& name);
    void onRoundEnded(int rounds);

    std::string m_animationName;
    int m_count = 0;
};

}
