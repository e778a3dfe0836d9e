#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Claims the reward for starting the game through a friend's link. No server answers this command.
class FeedRewardCommand : public CommandBase {
public:
    enum Type { Feed = 0, Request = 1 };
    FeedRewardCommand(const std::string& key, int type) : CommandBase("feedReward") {
        putParam("key", key);
        putParam("type", type);
    }
};

}
