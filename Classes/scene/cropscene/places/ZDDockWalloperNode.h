#pragma once

#include <string>
#include "Classes/Ext/effects/ZDSkeleton.h"

namespace game {

/// Figure of the dock worker. Unused in the game.
class ZDDockWalloperNode : public ZDSkeletonNode {
public:
    /// Null if `figure` is null.
    static ZDDockWalloperNode* create(ZDSkeletonAnimation* figure);
    /// Repeats this animation. If cargo waits to be collected, stops the present animation instead.
    void setDockWalloperState(const std::string& animation);
};

}
