#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/net/request/items.h"
#include "Classes/net/request/player.h"
#include "Classes/view/popup/YesNoDialog.h"

// Buying and using items.

namespace game {

namespace {
constexpr int staminaItem = 200381, quietItem = 200020, renameItem = 200021, portraitItem = 200026;
constexpr int firstQueueItem = 200100, lastQueueItem = 200105;
constexpr int peaceShield = 340;
constexpr int shieldKind = 1;

/// The level from which the player meets the resource that these supplies hold.
int unlockLevel(const ToolInfo& item) {
    const FunBuildController::Constants& constants = FunBuildController::getInstance()->constants;
    if (item.type != ITEM_SUPPLIES) return 0;
    if (item.type2 == static_cast<int>(ResourceType::Iron)) return constants.ironLevel;
    return item.type2 == static_cast<int>(ResourceType::Stone) ? constants.stoneLevel : 0;
}

void askForUse(const ToolInfo& item, int count) {
    // Whoever waits for the answer shows the item anew, also after a refusal.
    Callback* refresh = Callback::create([id = item.itemId](Object* answer) {
        if (!answer) post("msg_refreash_tool_data", Integer::create(id));
    });
    request::useItem(item.itemId, count, item.type, refresh);
}
}

// Buying

bool ToolController::buyTool(int shopId, int count, Callback* callback, int totalPrice, const std::string& source) {
    const ShopItemLiteInfo& entry = ShopItemController::getInstance()->getShopItemLiteInfoById(shopId);
    const int price = totalPrice > 0 ? totalPrice : entry.price * count;
    if (CCCommonUtils::isLackOfGold(price)) {
        YesNoDialog::gotoPayTips();
        return false;
    }
    const Ref<Callback> whenBought(callback);
    request::buyShopEntry(shopId, count, Callback::create([whenBought](Object* answer) {
                              if (answer && whenBought) whenBought->execute();
                          }));
    const ToolInfo& item = getToolInfoById(entry.shopItemID);
    if (data()->publishChannel != "beta")
        FBUtilies::appEventPurchaseItem({item.page, item.itemId, entry.price, count, price, source}, data()->playerInfo.level,
                                        FunBuildController::getInstance()->getMainCityLv());
    return true;
}

void ToolController::retBuyToool(int shopId, int itemId, int shopCount, int itemCount) {
    addTool(itemId, itemCount);
    const ShopItemLiteInfo& entry = ShopItemController::getInstance()->getShopItemLiteInfoById(shopId);
    const ToolInfo& item = getToolInfoById(itemId);
    const int number = shopCount * entry.amount;
    CCCommonUtils::flyHint(item.picture(), "", lang("240019", item.getName() + (number > 1 ? " x " + std::to_string(number) : "")));
}

// Using

bool ToolController::isNewVersionGoods(const std::string& version) {
    const std::vector<std::string> needed = CCCommonUtils::splitString(version, ".");
    const std::vector<std::string> own = CCCommonUtils::splitString(data()->clientVersion, ".");
    if (needed.empty()) return false;
    if (needed.size() != own.size()) return true;
    const auto isSame = [](const std::string& a, const std::string& b) { return text::toInt(a) == text::toInt(b); };
    const auto [need, have] = std::mismatch(needed.begin(), needed.end(), own.begin(), isSame);
    if (need == needed.end() || text::toInt(*have) > text::toInt(*need)) return false;
    YesNoDialog::showYesDialog(lang("240029"));
    return true;
}

bool ToolController::isRefused(const ToolInfo& item) const {
    const int cityLevel = FunBuildController::getInstance()->getMainCityLv();
    const int neededLevel = std::max(item.lvLimit, unlockLevel(item));
    std::string why;
    if (item.type == ITEM_STATUS && item.type2 == shieldKind && QueueController::getInstance()->checkMarchStatus())
        why = lang("200280");
    else if (cityLevel < neededLevel)
        why = lang("240018", std::to_string(neededLevel), item.getName());
    else if (item.itemId == staminaItem && WorldController::getInstance()->stamina >= data()->worldConfig.monsterCount)
        why = lang("240033");
    else
        return false;
    CCCommonUtils::flyHint("", "", why);
    return true;
}

bool ToolController::useTool(int itemId, int count, bool send, bool skipCheck) {
    ToolInfo& item = getToolInfoById(itemId);
    if (count < 1 || item.getCNT() < count || isRefused(item)) return false;
    if (!send) {
        consume(item, count);
        return true;
    }
    if (item.type == ITEM_STATUS && !skipCheck) {
        m_pendingItem = itemId;
        if (checkUseStateTool(itemId, Callback::create(this, &ToolController::onOkUse))) return false;
    }
    askForUse(item, count);
    return true;
}

void ToolController::consume(ToolInfo& item, int count) {
    item.setCNT(item.getCNT() - count);
    if (item.itemId != quietItem) CCCommonUtils::flyHint(item.picture(), lang("240012"), lang("240013", item.getName()));
    post("msg.tool.change");
    post("msg_refreash_tool_data", Integer::create(item.itemId));
}

bool ToolController::checkUseStateTool(int itemId, Callback* callback) {
    const ToolInfo& item = getToolInfoById(itemId);
    const int status = item.params.empty() ? 0 : item.params[0];
    if (status < 1) return false;
    const std::vector<std::string> excluded =
        CCCommonUtils::splitString(CCCommonUtils::getPropById(std::to_string(status), "exclusion"), "|");
    const auto isRunning = [](const std::string& id) {
        const auto& running = data()->statusList;
        return std::any_of(running.begin(), running.end(), [&](const auto& each) {
            return each.second.stateId == text::toInt(id) && each.second.endTime > data()->getWorldTime();
        });
    };
    if (std::none_of(excluded.begin(), excluded.end(), isRunning)) return false;
    YesNoDialog::show(lang("240032"), callback);
    return true;
}

void ToolController::onOkUse() { askForUse(getToolInfoById(m_pendingItem), 1); }

void ToolController::useItemChnageName(const std::string& name, int gold) {
    request::rename(name, gold);
    useTool(renameItem, 1, false);
}

void ToolController::useItemChangePic(const std::string& picture) {
    request::changePortraitWithItem(CCCommonUtils::getIndexByPic(picture));
    useTool(portraitItem, 1, false);
}

// What using brought

void ToolController::retUseTool(Dictionary* answer) {
    if (answer->has("errorCode")) {
        const std::string code = answer->stringForKey("errorCode");
        if (code == "240021" || code == "240022") CCCommonUtils::flyText(lang(code));
        return;
    }
    const int itemId = answer->intForKey("itemId");
    const ToolInfo& item = getToolInfoById(itemId);
    const int used = item.getCNT() - answer->intForKey("count");
    addTool(itemId, answer->intForKey("count"));
    const std::string name = item.getName() + (used > 1 ? " * " + std::to_string(used) : "");
    if (item.type == ITEM_SUPPLIES)
        CCCommonUtils::flyHint(item.picture(), "", lang("240017", name));
    else if (item.type != ITEM_CHEST)
        CCCommonUtils::flyHint(item.picture(), lang("240012"), lang("240013", name));

    if (Dictionary* effect = answer->dictForKey("itemEffectObj")) {
        if (item.type == ITEM_CHEST) showChest(effect->arrayForKey("reward"));
        if (itemId >= firstQueueItem && itemId <= lastQueueItem) QueueController::getInstance()->openQueue(effect);
        if (const Array* statuses = effect->arrayForKey("status")) takeStatuses(item, statuses);
        takeTotals(effect);
    }
    post("msg_refreash_tool_data", Integer::create(itemId));
}

void ToolController::showChest(Array* rewards) {
    const std::string text = RewardController::getInstance()->retReward(rewards, true);
    if (!text.empty()) CCCommonUtils::flyHint("", "", text);
}

void ToolController::takeStatuses(const ToolInfo& item, const Array* statuses) {
    for (unsigned i = 0; i < statuses->count(); ++i) {
        const Dictionary* status = statuses->dictAt(i);
        if (!status) continue;
        const int effect = status->intForKey("effNum"), start = status->intForKey("startTime"), end = status->intForKey("endTime");
        data()->statusList[effect] = {status->intForKey("effVal"), effect, status->intForKey("stateId"), start, end};
        if (effect == peaceShield) data()->playerInfo.protectEndTime = end;
        if (item.type == ITEM_STATUS) statusTimes[item.type2] = rowOf({{"startTime", start}, {"endTime", end}});
    }
    if (item.type == ITEM_STATUS) post("msg.item.status.time.change", Integer::create(item.type2));
}

void ToolController::takeTotals(const Dictionary* effect) {
    if (effect->has("stamina")) {
        WorldController::getInstance()->stamina = effect->intForKey("stamina");
        WorldController::getInstance()->lastStaminaTime = effect->doubleForKey("lastStaminaTime");
        post("msg_currentStamine");
    }
    if (const Dictionary* vip = effect->dictForKey("vip")) {
        data()->playerInfo.vipScore = vip->intForKey("score");
        data()->playerInfo.vipEndTime = vip->intForKey("vipEndTime");
        data()->playerInfo.updateVipEffect(false);
        FunBuildController::getInstance()->checkFreeTime(true);
        post("vip.refresh");
    }
}

}
