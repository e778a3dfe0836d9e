/*
 * Answers questions about what the player owns and must pay by reading the shared global data,
 * without changing it. Gold lies in the player's info and the other resources in the resource
 * info, so isEnoughResourceByType decides first which of the two to ask.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/rules/prices.h"

// Functions for the player's gold and resources, for what missing resources and horns cost in gold, and for notification settings.

namespace game {

int CCCommonUtils::getResGlodGapByType(int amount, int gold) {
    return rules::goldBySteps(amount, data()->resourceGoldSteps, data()->resourceGoldCosts, gold);
}

int CCCommonUtils::getHaojiaoGlodGapByType(int count, int gold) {
    return rules::goldBySteps(count, data()->hornGoldSteps, data()->hornGoldCosts, gold);
}

int CCCommonUtils::getCurResourceByType(int type) {
    return type >= 0 && type <= 4 ? data()->resourceInfo.amount(static_cast<ResourceType>(type)) : 0;
}

bool CCCommonUtils::isEnoughResourceByType(int type, int amount) {
    if (type == static_cast<int>(ResourceType::Gold)) return !isLackOfGold(amount);
    // The range is tested again because getCurResourceByType returns 0 for an unknown type, which
    // would be enough for an amount of 0.
    return type >= 0 && type <= 4 && getCurResourceByType(type) >= amount;
}

// Gold equal to the price is enough: 100 gold for a price of 100 gives false.
bool CCCommonUtils::isLackOfGold(int price) { return data()->playerInfo.gold < price; }

float CCCommonUtils::getResourceLoadByType(int type) {
    return type >= 0 && type <= 5 ? static_cast<float>(data()->resourcesWeight[type]) : 1;
}

bool CCCommonUtils::isPushNotify(int kind) {
    for (auto& setting : data()->pushSettings)
        if (setting->type == kind) return setting->status != 0;
    // A kind without a setting counts as switched on.
    return true;
}

}
