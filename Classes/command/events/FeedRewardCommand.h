#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Asks for the reward of a friend's link through which the player came.
class FeedRewardCommand : public CommandBase {
public:
    enum Type { Feed = 0, Request = 1 };
    FeedRewardCommand(const std::string& key, int type) : CommandBase("feedReward") {
        putParam("key", key);
        putParam("type", type);
    }
};

}
