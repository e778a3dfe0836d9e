#pragma once

// Figures that move by skeletons: the monsters of the world map, and parts of buildings.

#include <map>
#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/engine.h"
#include "engine/skeleton/Skeleton.h"

namespace game {

/// Reads each skeleton file once, with the atlas and scale of the first who asks.
class ZDSkeletonDataManager : public Object {
public:
    static ZDSkeletonDataManager* shared();
    /// Figures that exist keep their data.
    static void purge();
    /// Null when the files cannot be read. A scale of 0 is the natural one.
    SkeletonData* getSkeletonData(const std::string& json, const std::string& atlas, float scale);

private:
    std::map<std::string, CCSafeObject<SkeletonData>> m_data;
};

/// A figure made from the shared data.
class ZDSkeletonAnimation : public SkeletonNode {
public:
    /// Null when the files cannot be read.
    static ZDSkeletonAnimation* create(const std::string& json, const std::string& atlas, float scale = 1);
    bool getVisibleStop() const { return m_visibleStop; }
    void setVisibleStop(bool stops) { m_visibleStop = stops; }

private:
    bool m_visibleStop = true;
};

/// Holds a figure, and what is to happen when it has played.
class ZDSkeletonNode : public Node {
public:
    void cleanup() override;
    /// Null until it is built.
    ZDSkeletonAnimation* getSkeletonAnimation() const { return m_animation; }

protected:
    CCSafeObject<ZDSkeletonAnimation> m_animation;
    CCSafeObject<Callback> m_completed;
};

/// Draws those of its figures that are near the window, one after the other, so that they join into one call.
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
    /// Whether there is a skeleton of this name, downloaded or packed.
    static bool isSkeExit(const std::string& name);
    /// Plays the state, one round a second; the callback runs once, after `count` rounds. Null when the files are missing.
    ZDSkeletonAnimation* setSkeletonState(const std::string& name, int state, int, bool loop, Callback* completed = nullptr, int count = 1);

private:
    bool build(const std::string& name);
    void onRoundEnded(int rounds);

    std::string m_animationName;
    int m_count = 0;
};

}
