#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PushSettingInfo.h"

// What something costs in gold, and whether the player can pay.

namespace game {

namespace {

/// Whole steps from the largest down, then the rest at the rate of the smallest, rounded up; never free.
int priceOf(int amount, double gold, const std::vector<std::string>& steps, const std::vector<std::string>& costs) {
    std::size_t count = std::min(steps.size(), costs.size());
    for (std::size_t i = count; i-- > 0;) {
        int step = text::toInt(steps[i]);
        if (step <= 0) continue;
        gold += static_cast<double>(amount / step) * text::toInt(costs[i]);
        amount %= step;
    }
    if (count && text::toInt(steps[0]) > 0) gold += std::ceil(static_cast<double>(amount) * text::toInt(costs[0]) / text::toInt(steps[0]));
    return std::max(1, wholeNumber(gold));
}
}

int CCCommonUtils::getResGlodGapByType(int amount, int gold) {
    return priceOf(amount, gold, data()->resourceGoldSteps, data()->resourceGoldCosts);
}

int CCCommonUtils::getHaojiaoGlodGapByType(int count, int gold) {
    return priceOf(count, gold, data()->hornGoldSteps, data()->hornGoldCosts);
}

int CCCommonUtils::getCurResourceByType(int type) {
    return type >= 0 && type <= 4 ? data()->resourceInfo.amount(static_cast<ResourceType>(type)) : 0;
}

bool CCCommonUtils::isEnoughResourceByType(int type, int amount) {
    if (type == static_cast<int>(ResourceType::Gold)) return !isLackOfGold(amount);
    return type >= 0 && type <= 4 && getCurResourceByType(type) >= amount;
}

bool CCCommonUtils::isLackOfGold(int price) { return data()->playerInfo.gold < price; }

float CCCommonUtils::getResourceLoadByType(int type) {
    return type >= 0 && type <= 5 ? static_cast<float>(data()->resourcesWeight[type]) : 1;
}

bool CCCommonUtils::isPushNotify(int kind) {
    for (auto& setting : data()->pushSettings)
        if (setting->type == kind) return setting->status != 0;
    return true;
}

}
