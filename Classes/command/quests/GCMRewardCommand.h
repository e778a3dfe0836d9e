#pragma once

#include "Classes/net/CommandBase.h"

namespace game {

/// Claims the gift of a push notification. The reward for a post on the social network is unused in the game.
class GCMRewardCommand : public CommandBase {
public:
    explicit GCMRewardCommand(const std::string& actId) : GCMRewardCommand("activity.accept.reward", actId) {}
    GCMRewardCommand(const std::string& name, const std::string& actId) : CommandBase(name) { putParam("actId", actId); }

private:
    void handleAnswer(engine::Dictionary* params) override;
    void handleError(engine::Dictionary* params) override;
    void takeSilver(const engine::Dictionary* params);
};

}
