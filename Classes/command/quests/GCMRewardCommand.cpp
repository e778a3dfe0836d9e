/*
 * Handles claims of gifts and of the social reward, which share one class and are told apart by
 * the command's name.
 */
#include "Classes/command/quests/GCMRewardCommand.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/quests/RewardController.h"

namespace game {

void GCMRewardCommand::handleAnswer(Dictionary* params) {
    if (getMsgCmd() == "feed.reward") return takeSilver(params);
    GCMRewardController::getInstance()->removeGift(getMsgContent()->stringForKey("actId"));
    GCMRewardController::getInstance()->retReward(params);
}

void GCMRewardCommand::handleError(Dictionary* params) {
    // A refused gift claim still reaches retReward, but the gift is not removed here as it is on
    // success.
    if (getMsgCmd() != "feed.reward") GCMRewardController::getInstance()->retReward(params);
}

void GCMRewardCommand::takeSilver(const Dictionary* params) {
    if (!params->has("MONEY")) return;
    // The exchange stores the new total and returns the old one: with 500 before and "MONEY" 800,
    // the text reads "+ 300".
    const int total = params->intForKey("MONEY"), before = std::exchange(*RewardController::stockOf(REWARD_SILVER), total);
    post("city_resources_update");
    post("msg_fly_text", String::create("+ " + std::to_string(total - before)));
}

}
