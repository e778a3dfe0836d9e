#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/net/PushBase.h"

// What happens to marches. Each event brings the march as it is now; the map draws from the records.

namespace game {

namespace {
MarchInfo* take(Dictionary* event) {
    if (!event->has("uuid")) return nullptr;
    Array* one = Array::create();
    one->addObject(event);
    WorldController::getInstance()->initMarchInfo(one);
    return &WorldController::getInstance()->marches[event->stringForKey("uuid")];
}

void changed(Dictionary* event) { take(event); }

/// The soldiers have done what they went out for, or have lost; the player reads what they bring.
void fought(Dictionary* event) {
    const MarchInfo* march = take(event);
    if (!march || !march->isOwn()) return;
    const std::string rewards = RewardController::getInstance()->retReward(event->arrayForKey("reward"), true);
    if (!rewards.empty()) CCCommonUtils::flyHint("march_icon.png", lang("150006"), rewards);
}

const EnterPush s_entries[] = {{"push.world.march", &changed},         {"push.world.march.spd", &changed},
                               {"push.world.march.retreat", &changed}, {"push.world.march.win", &fought},
                               {"push.world.march.fail", &fought},     {"push.world.res.spd", &changed}};
}

}
