/*
 * Handles the answers that list the bag, buy an item or use an item. Item counts go to the tool
 * controller, while gold and resources are written to the global data. Using an item takes the
 * longest path: the answer is decoded into an effect, the totals are updated, and the item's row
 * with the effect goes to `retUseTool`. The handlers for buying and using run the request's
 * callback last, and only if the result code is 0.
 */
#include "Classes/receive/store/ItemReceives.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/store.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseBagItemLst.pb.h"
#include "DseBuyItem.pb.h"
#include "DseUseItem.pb.h"

namespace game {

static ReplyEntry<DseBagItemLst> s_bag(&BagItemListReceive::handleResponse);
static ReplyEntry<DseBuyItem> s_bought(&BuyItemReceive::handleResponse);
static ReplyEntry<DseUseItem> s_used(&UseItemReceive::handleResponse);

namespace {
// A template, because the answers to buying and using are different message types that both have
// `res()`.
template <class Reply>
void takeResources(const Reply& reply) {
    Dictionary* resources = Dictionary::create();
    ReceiveUtil::parseResourceInfo(reply.res(), resources);
    data()->resourceInfo.setResourceData(resources);
}

/// Returns the rewards that the player gets from the item, without the costs. Experience comes last.
Array* gainsOf(const ExReward& reward) {
    Array *changes = Array::create(), *gains = Array::create();
    ReceiveUtil::parseRewardInfo(reward, changes);
    // The first pass takes everything except experience and the second takes only experience, so
    // the other rows keep their order.
    for (const bool isExperience : {false, true})
        for (unsigned i = 0; i < changes->count(); ++i) {
            Dictionary* each = changes->dictAt(i);
            const int type = each->intForKey("type");
            // The value of a goods row is a dictionary, not a number, so such rows skip the test
            // for a positive amount. From gold -50, experience 20 and one item, the result is the
            // item and then the experience.
            if ((type == REWARD_EXP) == isExperience && (type == REWARD_GOODS || each->longForKey("value") > 0)) gains->addObject(each);
        }
    return gains;
}

/// Returns the new VIP points and the new end of the VIP time, as far as the item has changed them.
Dictionary* rowOfVip(const ExVip& vip) {
    Dictionary* row = Dictionary::create();
    if (vip.has_score()) fill(row, {{"score", vip.score()}});
    if (vip.has_vipendtime()) fill(row, {{"vipEndTime", vip.vipendtime()}});
    return row;
}

// Collects what the item has done. "reward" is present even if its list is empty; the other keys
// are added only if the answer has the matching part.
Dictionary* effectOf(const DseUseItem& reply) {
    Dictionary* effect = Dictionary::create();
    fill(effect, {{"reward", gainsOf(reply.reward())}});
    if (reply.state_size()) {
        Array* statuses = Array::create();
        for (const ExState& state : reply.state())
            statuses->addObject(rowOf({{"effNum", state.id()},
                                       {"effVal", state.val()},
                                       {"stateId", state.type()},
                                       {"startTime", state.starttime()},
                                       {"endTime", state.endtime()}}));
        fill(effect, {{"status", statuses}});
    }
    if (reply.has_vip()) fill(effect, {{"vip", rowOfVip(reply.vip())}});
    if (reply.has_queue()) ReceiveUtil::parseQueue(reply.queue(), effect);
    // No check for the energy message itself is needed: protobuf returns a default instance for a
    // missing one, and its `has_` methods return false.
    if (reply.energy().has_energy()) fill(effect, {{"stamina", reply.energy().energy()}});
    if (reply.energy().has_lastenergytime()) fill(effect, {{"lastStaminaTime", reply.energy().lastenergytime()}});
    return effect;
}

/// Returns the used item's id and new count. If the answer does not contain them, the count is calculated from the request.
Dictionary* rowOfItem(const DseUseItem& reply, const request::UsedItem& asked) {
    if (reply.has_item()) return rowOf({{"itemId", reply.item().id()}, {"count", reply.item().count()}});
    // This must be the count from before the use, so the row is built before `retUseTool` is
    // called. With 3 held and 5 asked for, the result is 0 and not -2.
    const int held = items()->getToolInfoById(asked.id).getCNT();
    return rowOf({{"itemId", asked.id}, {"count", std::max(0, held - asked.count)}});
}
}

void BagItemListReceive::handleResponse(const DseBagItemLst& reply) {
    // This local variable hides the function `items()`, so the controller is reached through
    // `getInstance()` below.
    Array* items = Array::create();
    for (const ExBagItem& item : reply.bagitem()) items->addObject(rowOf({{"itemId", item.id()}, {"count", item.count()}}));
    ToolController::getInstance()->initToolData(rowOf({{"items", items}}));
}

void BuyItemReceive::handleResponse(const DseBuyItem& reply, int index) {
    // Codes from 1 to 9999 stop here and change nothing. Any other code, for example 10000, still
    // updates the gold, the resources and the shop, but does not run the callback.
    if (reply.ret() >= 1 && reply.ret() <= 9999) {
        ReceiveUtil::showErrorMsg("BuyItemReceive", reply.type(), reply.ret());
        return;
    }
    // Zero is stored as a valid balance; a negative amount is ignored.
    if (reply.money_size() && reply.money(0) >= 0) data()->playerInfo.gold = wholeNumber(static_cast<double>(reply.money(0)));
    takeResources(reply);
    items()->retBuyToool(reply.ret(), reply.shopid(), reply.itemid(), reply.shopcnt(), reply.itemcnt(), false);
    if (reply.ret() == 0) NetManager::getInstance()->executeCallbackFunc(index, nullptr);
}

void UseItemReceive::handleResponse(const DseUseItem& reply, int index) {
    // The index leads back to the request, whose item id and count are needed if the answer does
    // not contain the item.
    const request::UsedItem asked = request::usedItem(index);
    if (reply.ret() != 0) {
        showHint(lang(texts::itemNotUsableNow) + ":" + std::to_string(reply.ret()));
        // After a failure the controller gets only the error code, and the callback is not run.
        items()->retUseTool(rowOf({{"errorCode", reply.ret()}}));
        return;
    }
    // Decode the effect before the totals change, because the rewards are calculated from the present totals.
    Dictionary* effect = effectOf(reply);
    // Unlike after a purchase, a zero leaves the gold as it is.
    if (reply.money_size() && reply.money(0)) data()->playerInfo.gold = wholeNumber(static_cast<double>(reply.money(0)));
    takeResources(reply);
    Dictionary* used = rowOfItem(reply, asked);
    fill(used, {{"itemEffectObj", effect}});
    items()->retUseTool(used);
    NetManager::getInstance()->executeCallbackFunc(index, nullptr);
}

}
