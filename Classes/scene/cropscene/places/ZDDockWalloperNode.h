#pragma once

#include <string>
#include "Classes/Ext/effects/ZDSkeleton.h"

namespace game {

/// The port's worker, who rests while the cargo waits to be fetched.
class ZDDockWalloperNode : public ZDSkeletonNode {
public:
    /// Null without a figure.
    static ZDDockWalloperNode* create(ZDSkeletonAnimation* figure);
    /// Plays this animation for ever, or stops while the cargo is ready.
    void setDockWalloperState(const std::string& animation);
};

}
