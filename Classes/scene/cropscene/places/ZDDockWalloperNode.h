#pragma once

#include <string>
#include "Classes/Ext/effects/ZDSkeleton.h"

namespace game {

/// Figure of the dock worker. Unused in the game.
class ZDDockWalloperNode : public ZDSkeletonNode {
public:
    static ZDDockWalloperNode* create(ZDSkeletonAnimation* figure);
    void setDockWalloperState(const std::string& animation);
};

}
