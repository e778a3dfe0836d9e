/*
 * Buys shop entries for gold, decides whether an item may be used, asks the server to use it and
 * applies the effects that the answer reports. `useTool` runs the checks, which tell the player
 * why an item is refused, and may let a dialog ask before a running bonus is replaced; `onOkUse`
 * then continues with the id in `m_pendingItem`. Stock falls in one of two ways: `consume`
 * subtracts on the client, while `retUseTool` takes over the count from the server. From there the
 * effect is spread over statuses, stamina, gold, VIP and troops, with events for the screens.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/quests/RewardController.h"
#include "Classes/controller/store/ShopItemController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/model/city/beginners.h"
#include "Classes/model/effects.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/model/store/VipUtil.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/request/lord.h"
#include "Classes/net/request/store.h"
#include "Classes/scene/world/DynamicTiledMap.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/store/bag/ChestUseView.h"

// Buying and using items.

namespace game {

namespace {
// Both are values of `type2`, whose meaning depends on `type`: the first is compared for status
// items, the second for supplies. Check `type` before using either.
constexpr int shieldKind = 1, vipPointsKind = 11;

/// Returns the level of the castle from which the player can use the resource that this item adds; 0 if the item needs no such level.
int unlockLevel(const ToolInfo& item) {
    return item.type == ITEM_SUPPLIES ? buildings()->levelFor(static_cast<ResourceType>(item.type2)) : 0;
}

// Stores the end time before redrawing, so the map is drawn from the new value. Without a world
// map on screen, storing it is all there is to do.
void raiseShield(int endTime) {
    data()->playerInfo.protectEndTime = endTime;
    if (WorldMapView* scene = WorldMapView::instance()) scene->getMap()->updateDynamicMap(DynamicTiledMap::lastCentre);
}
}

// Buying

bool ToolController::buyTool(int type, int shopId, int count, const Outcome& outcome, float totalPrice, bool, bool,
                             const std::string& source) {
    const ShopItemLiteInfo& entry = shopEntry(shopId);
    // A positive `totalPrice` replaces price times count. For 4 entries at 120 without it, the
    // result is 480, and a player with exactly 480 gold passes the check below.
    const double price = totalPrice > 0 ? totalPrice : static_cast<double>(entry.price) * count;
    if (price > data()->playerInfo.gold) {
        YesNoDialog::gotoPayTips();
        return false;
    }
    request::buyShopEntry(type, shopId, count, outcome);
    // The report is made on sending and does not wait for the answer.
    reportPurchase(getToolInfoById(entry.shopItemID), count, static_cast<int>(price), source);
    return true;
}

void ToolController::reportPurchase(const ToolInfo& item, int count, int total, const std::string& source) {
    // Purchases on this channel are not reported.
    if (data()->publishChannel == "beta") return;
    FBUtilies::appEventPurchaseItem(item.page, data()->playerInfo.level, buildings()->getMainCityLv(), item.itemId,
                                    std::to_string(item.itemId), static_cast<int>(item.price), count, total, source);
}

void ToolController::retBuyToool(int ret, int shopId, int itemId, int shopCount, int itemCount, bool silent) {
    if (ret != 0) return;
    addTool(itemId, itemCount);
    if (silent) return;
    const ToolInfo& item = getToolInfoById(itemId);
    // The hint counts pieces, not shop entries: 3 entries of 5 pieces show ` x 15`. The bag is
    // updated from `itemCount` instead, which the caller supplies.
    const int number = shopCount * shopEntry(shopId).amount;
    CCCommonUtils::flyHint(item.picture(), "", lang(texts::youHaveBought, item.getName() + (number > 1 ? " x " + CC_CMDITOA(number) : "")));
}

// Using

bool ToolController::isNewVersionGoods(const std::string& version) {
    const std::vector<std::string> needed = CCCommonUtils::splitString(version, ".");
    const std::vector<std::string> own = CCCommonUtils::splitString(data()->clientVersion, ".");
    if (needed.empty()) return false;
    // Both versions must have the same number of parts before they are compared, because
    // `std::mismatch` walks the second list for the full length of the first.
    if (needed.size() != own.size()) return true;
    // Parts are compared as numbers, so 10 ranks above 9, which a comparison of text would
    // reverse.
    const auto isSame = [](const std::string& a, const std::string& b) { return text::toInt(a) == text::toInt(b); };
    const auto [need, have] = std::mismatch(needed.begin(), needed.end(), own.begin(), isSame);
    // The first differing part decides. An item for 1.10.0 in game 1.9.5 differs at 10 against 9,
    // so the dialog appears; in game 2.0.0 the first part already settles it and the item is
    // allowed.
    if (need == needed.end() || text::toInt(*have) > text::toInt(*need)) return false;
    YesNoDialog::showYesDialog(lang(texts::itemNeedsNewerGame));
    return true;
}

bool ToolController::warnIfShieldRefused(const ToolInfo& item) {
    if (item.type != ITEM_STATUS || item.type2 != shieldKind) return false;
    // The castle level is tested first, so a beginner with troops at war gets the message about
    // the level.
    const char* reason = buildings()->getMainCityLv() <= lastLevelOfBeginners ? texts::whatPeaceTreatyDoes
                         : queues()->checkMarchStatus()                       ? texts::noPeaceTreatyAtWar
                                                                              : nullptr;
    if (reason) flyHintById(reason);
    return reason != nullptr;
}

// Returns true if using the item would be a waste, after telling the player. If both cases held,
// the later reason would be shown.
bool ToolController::warnIfNotNeeded(const ToolInfo& item) {
    const bool bringsVipPoints = item.type == ITEM_SUPPLIES && item.type2 == vipPointsKind;
    const char* reason = nullptr;
    if (item.itemId == itemIds::stamina && world()->stamina >= data()->worldConfig.monsterCount) reason = texts::staminaIsFull;
    if (bringsVipPoints && VipUtil::isHighestLevel(data()->playerInfo.vipScore)) reason = "client.highestVipLevel";
    if (reason) flyHintById(reason);
    return reason != nullptr;
}

bool ToolController::warnIfRefused(const ToolInfo& item) const {
    if (warnIfShieldRefused(item)) return true;
    // The stricter of the two limits applies: with `lvLimit` 5 and an unlock level of 10 the
    // castle needs level 10, and the message names 10.
    const int neededLevel = std::max(item.lvLimit, unlockLevel(item));
    if (buildings()->getMainCityLv() >= neededLevel) return warnIfNotNeeded(item);
    showHint(lang(texts::itemNeedsCastleLevel, std::to_string(neededLevel), item.getName()));
    return true;
}

// False covers a bad count, too little stock, a refusal with a hint, and a dialog that is still
// open. In the last case the item may yet be used through `onOkUse`.
bool ToolController::useTool(int itemId, int count, bool send, bool skipCheck, const Outcome& outcome) {
    ToolInfo& item = getToolInfoById(itemId);
    if (count < 1 || item.getCNT() < count || warnIfRefused(item)) return false;
    // Without `send` no request goes out; the item is only taken from the local stock.
    if (!send) {
        consume(item, count);
        return true;
    }
    if (item.type == ITEM_STATUS && !skipCheck) {
        // Set before the dialog opens, because the callback receives no item id and reads this
        // field.
        m_pendingItem = itemId;
        if (checkUseStateTool(itemId, Callback::create(this, &ToolController::onOkUse))) return false;
    }
    // The stock is not reduced here; `retUseTool` sets it from the server's count.
    request::useItem(itemId, count, item.type, outcome);
    return true;
}

void ToolController::consume(int itemId) {
    // With no stock this does nothing, so the count cannot become negative and no hint appears.
    if (ToolInfo& item = getToolInfoById(itemId); item.getCNT() > 0) consume(item, 1);
}

// The caller must make sure that `count` is in stock, as `useTool` and the overload above do;
// nothing is checked here.
void ToolController::consume(ToolInfo& item, int count) {
    item.setCNT(item.getCNT() - count);
    if (item.itemId != itemIds::plans)
        CCCommonUtils::flyHint(item.picture(), lang(texts::itemUsed), lang(texts::youUsedItem, item.getName()));
    post("msg.tool.change");
    // This second event carries the item's id, so a listener can refresh a single item.
    post("msg_refreash_tool_data", Integer::create(item.itemId));
}

// Returns true if it opened a dialog; the caller must then stop and leave the rest to `callback`.
// The item's first parameter is the id of its status row, and items without one never ask.
bool ToolController::checkUseStateTool(int itemId, Callback* callback) {
    const ToolInfo& item = getToolInfoById(itemId);
    const int status = item.params.empty() ? 0 : item.params[0];
    if (status < 1) return false;
    const std::vector<std::string> excluded =
        CCCommonUtils::splitString(CCCommonUtils::getPropById(std::to_string(status), "exclusion"), "|");
    // The table names an excluded bonus by the id of its status row or by the number of its effect.
    const auto isRunning = [](const std::string& name) {
        const int id = text::toInt(name);
        const auto& running = data()->statusList;
        return std::any_of(running.begin(), running.end(), [id](const auto& each) {
            // Finished bonuses can still be in the list, so the end time is compared with the
            // current time. For an entry under effect 20 with state 500, both `20` and `500`
            // match.
            return (each.first == id || each.second.stateId == id) && each.second.endTime > data()->getWorldTime();
        });
    };
    if (std::none_of(excluded.begin(), excluded.end(), isRunning)) return false;
    YesNoDialog::show(lang(texts::askToReplaceActiveEffect), callback);
    return true;
}

void ToolController::onOkUse() { request::useItem(m_pendingItem, 1, getToolInfoById(m_pendingItem).type); }

void ToolController::useItemChnageName(int, const std::string& nickName, int gold, Outcome outcome) {
    // The item is taken only when the request is granted, so a rejected name does not cost one.
    request::rename(nickName, gold, outcome.granted([this] { consume(itemIds::rename); }));
}

void ToolController::useItemChangePic(int, const std::string& pic) {
    // The server is given an index, so the picture's name is converted first. As with the name,
    // the item is spent only on success.
    request::changePortraitWithItem(CCCommonUtils::getIndexByPic(pic), Outcome().granted([this] { consume(itemIds::portrait); }));
}

// After using an item

void ToolController::retUseTool(Dictionary* answer) {
    if (answer->has("errorCode")) {
        const std::string code = answer->stringForKey("errorCode");
        // Only these two codes have a message here; for any other error the method ends silently.
        if (code == texts::alreadyHaveTheseBuilders || code == texts::effectIsAtLimit) CCCommonUtils::flyText(lang(code));
        return;
    }
    const int itemId = answer->intForKey("itemId");
    const ToolInfo& item = getToolInfoById(itemId);
    // Must be calculated before `addTool` stores the new count. With 10 held and 7 left, 3 were
    // used and the name gets ` * 3`.
    const int used = minus(item.getCNT(), answer->intForKey("count"));
    if (item.type == ITEM_CHEST) openChest(answer);
    addTool(itemId, answer->intForKey("count"));
    const std::string name = item.getName() + (used > 1 ? " * " + CC_CMDITOA(used) : "");
    if (item.type == ITEM_SUPPLIES)
        CCCommonUtils::flyHint(item.picture(), "", lang(texts::youUsedAmount, name));
    else if (item.type != ITEM_CHEST)
        CCCommonUtils::flyHint(item.picture(), lang(texts::itemUsed), lang(texts::youUsedItem, name));

    if (Dictionary* effect = answer->dictForKey("itemEffectObj")) {
        if (itemId >= itemIds::firstQueue && itemId <= itemIds::lastQueue) queues()->openQueue(effect);
        // The times are stored before the event below, so that listeners find the new ones in
        // `statusTimes`.
        if (const Array* statuses = effect->arrayForKey("status")) takeStatuses(item, statuses);
        if (item.type == ITEM_STATUS) post("msg.item.status.time.change", Integer::create(item.type2));
        takeTotals(effect);
    }
    post("msg_refreash_tool_data", Integer::create(itemId));
}

/// Shows the content of a chest. Applies the rewards at once, because they are totals, which may be outdated when the dialog closes.
void ToolController::openChest(Dictionary* answer) {
    popups()->addPopupView(ChestUseView::create(answer));
    const Dictionary* effect = answer->dictForKey("itemEffectObj");
    // An answer without an effect or without rewards still opens the dialog, but grants nothing.
    if (Array* rewards = effect ? effect->arrayForKey("reward") : nullptr) prizes()->retReward(rewards, false);
}

void ToolController::takeStatuses(const ToolInfo& item, const Array* statuses) {
    for (unsigned i = 0; i < statuses->count(); ++i) {
        const Dictionary* status = statuses->dictAt(i);
        if (!status) continue;
        const int effect = status->intForKey("effNum"), start = status->intForKey("startTime"), end = status->intForKey("endTime");
        // The key is the effect's number, so a new status replaces the running one with the same
        // effect instead of adding to it.
        data()->statusList[effect] = {status->intForKey("effVal"), effect, status->intForKey("stateId"), start, end};
        if (effect == effects::PeaceShield) raiseShield(end);
        // This table is keyed by the item's kind, not by the effect. If one item brings several
        // statuses, the last one sets the times.
        if (item.type == ITEM_STATUS) statusTimes[item.type2] = rowOf({{"startTime", start}, {"endTime", end}});
    }
}

// Takes the new total, not a difference. The player's gold is set even when there is no HUD to
// update.
void ToolController::setGold(int gold) {
    if (UIComponent::exists()) hud()->updateGold(gold);
    data()->playerInfo.gold = gold;
}

// The values are totals and overwrite what the client holds. A key that is absent leaves its value
// alone, so one answer may carry any selection of them.
void ToolController::takeTotals(const Dictionary* effect) {
    if (effect->has("stamina")) {
        world()->stamina = effect->intForKey("stamina");
        take(effect, "lastStaminaTime", world()->lastStaminaTime);
        post("msg_currentStamine");
    }
    if (effect->has("remainGold")) setGold(effect->intForKey("remainGold"));
    if (const Dictionary* vip = effect->dictForKey("vip")) {
        take(vip, "score", data()->playerInfo.vipScore);
        take(vip, "vipEndTime", data()->playerInfo.vipEndTime);
        // Score and end time must be in place before the VIP effects are updated from the player's
        // data, and the event comes last.
        data()->playerInfo.updateVipEffect(false);
        buildings()->checkFreeTime(true);
        post("vip.refresh");
    }
    if (effect->has("freeFromItem")) data()->sacrificeInfo.setPrayCountFromItem(effect->intForKey("freeFromItem"));
    const auto army = data()->armyList.find(effect->stringForKey("armyId"));
    // Both the troop type and the new number must be known; otherwise neither the number nor the
    // screens change.
    if (army != data()->armyList.end() && effect->has("free")) {
        army->second.free = effect->intForKey("free");
        post("msg_troops_change");
    }
}

}
