#include "Classes/command/quests/GCMRewardCommand.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/quests/RewardController.h"

namespace game {

bool GCMRewardCommand::handleRecieve(Dictionary* reply) {
    const std::string name = reply->stringForKey("cmd");
    Dictionary* params = reply->dictForKey("params");
    if (name == "activity.accept.reward") {
        if (params) end(params);
        return true;
    }
    if (name != "feed.reward") return false;
    if (!params || !params->has("MONEY")) return true;
    const int total = params->intForKey("MONEY"), before = std::exchange(*RewardController::stockOf(R_SILVER), total);
    post("city_resources_update");
    post("msg_fly_text", String::create("+ " + std::to_string(total - before)));
    return true;
}

void GCMRewardCommand::handleAnswer(Dictionary* params) { GCMRewardController::getInstance()->retReward(params); }

}
