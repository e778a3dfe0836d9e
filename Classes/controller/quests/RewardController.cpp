#include "Classes/controller/quests/RewardController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"

namespace game {

namespace {
constexpr int typeGold = 5, typeExp = 6, typeItem = 7;

void setTotal(int type, int total) {
    GlobalData* data = GlobalData::shared();
    if (type >= 0 && type < typeGold) data->resourceInfo.setAmount(static_cast<ResourceType>(type), total);
    if (type == typeGold) data->playerInfo.gold = total;
    if (type == typeExp) data->playerInfo.exp = total;
}

/// "Wood + 1,000  "
std::string line(const std::string& name, int amount) { return name + " + " + CC_CMDITOA(amount) + "  "; }

std::string apply(const Dictionary& reward) {
    const int type = reward.intForKey("type");
    if (type == typeItem) {
        const Dictionary* item = reward.dictForKey("value");
        if (!item || !item->has("itemId")) return "";
        const int id = item->intForKey("itemId"), count = item->intForKey("count");
        ToolController::getInstance()->addTool(id, count, std::to_string(id));
        return line(CCCommonUtils::getNameById(std::to_string(id)), item->has("num") ? item->intForKey("num") : count);
    }
    if (type < 0 || type > typeExp) return "";
    if (reward.has("total")) setTotal(type, reward.intForKey("total"));
    return line(type == typeExp ? lang("150007") : CCCommonUtils::getResourceNameByType(type), reward.intForKey("value"));
}
}

RewardController* RewardController::getInstance() {
    static auto* instance = new RewardController;
    return instance;
}

std::string RewardController::retReward(Array* rewards, bool fly) {
    if (!rewards || !rewards->count()) return "";
    std::string text;
    for (unsigned i = 0; i < rewards->count(); ++i)
        if (const Dictionary* reward = rewards->dictAt(i)) text += apply(*reward);
    rewards->removeAllObjects();
    post("city_resources_update");
    return fly ? text : "";
}

}
