// Items: the bag, the store and what using an item does.
#include <algorithm>
#include <cstdio>

#include "Classes/model/city/cityTypes.h"
#include "Classes/model/rules/limits.h"
#include "Classes/model/store/ItemIds.h"
#include "DceBuyItem.pb.h"
#include "DceUseItem.pb.h"
#include "DseBuyItem.pb.h"
#include "DseUseItem.pb.h"
#include "server/Answers.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/store/Vip.h"
#include "server/worldTime.h"

namespace server {

namespace {
/// Kinds of supplies other than resources.
enum SupplyKind { VipPoints = 11, VipTime = 12, Stamina = 13, Builders = 20 };

int buyItem(Session& session, const DceBuyItem& request, DseBuyItem& reply) {
    PlayerState& player = session.player();
    const Row& entry = tables::row("ShopItem", request.shopid());
    const int count = request.shopcnt(), mostAtOnce = int(constant("shop", 1));
    // An entry whose `isUse` is not 1 is refused as if it did not exist.
    if (!entry || entry.number("isUse") != 1 || count < 1 || count > mostAtOnce) return NoSuchItem;
    City city(player);
    if (city.levelOf(game::FUN_BUILD_CASTLE) < entry.number("buyLV")) return NeedsOther;
    const std::int64_t price = entry.number("price") * count;
    // Payment comes before the bag changes, so a refusal adds no items.
    if (const Refusal refusal = city.payGold(price, price)) return refusal;
    const int item = int(entry.number("shopItemID"));
    // A shop entry may hold several pieces: buying 3 of an entry with `amount` 10 adds 30 items.
    // In the reply, `itemcnt` is the new total in the bag, but `shopcnt` is the 3 bought.
    player.items[item] += count * int(entry.number("amount"));
    reply.set_itemid(item);
    reply.set_itemcnt(player.items[item]);
    reply.set_shopid(request.shopid());
    reply.set_shopcnt(count);
    player.fillTotals(reply.mutable_money(), reply.mutable_res());
    return Granted;
}

Refusal useSupplies(PlayerState& player, const Row& item, int count, DseUseItem& reply) {
    const int kind = int(item.number("type2"));
    // Kinds 0 to 3 are also the index of the resource. The reply has a place for each of five
    // codes: kind 2 with `para3` 1000, used 3 times, gives 0, 0, 3000, 0, 0.
    if (kind >= 0 && kind <= 3) {
        const std::int64_t amount = item.number("para3") * count;
        player.resources[size_t(kind)] += amount;
        for (int code = 0; code < 5; ++code) reply.mutable_reward()->add_res(code == kind ? amount : 0);
        return Granted;
    }
    if (kind == VipPoints || kind == VipTime) {
        const int amount = int(item.number("para3")) * count;
        // One call serves both kinds, with 0 for what the item does not give.
        gainVip(player, kind == VipPoints ? amount : 0, kind == VipTime ? amount : 0, *reply.mutable_vip());
        return Granted;
    }
    if (kind == Stamina) {
        // Items may raise the stamina above its maximum, at which only the recovery over time stops.
        player.energy += int(item.number("para3")) * count;
        player.fillEnergy(*reply.mutable_energy());
        return Granted;
    }
    if (kind == Builders) {
        // The item only prolongs a queue that the player already has, found by the key in `para1`.
        const auto queue = player.queues.find(int(item.number("para1")));
        if (queue == player.queues.end()) return NotNow;
        // The time is added to the end of a running queue, but counts from now if that end has
        // passed. At time 1000 with 600 per item, two items move an end of 1500 to 2700, and an
        // end of 400 to 2200.
        const int from = std::max(queue->second.endtm(), worldTime());
        queue->second.set_endtm(from + int(item.number("para2")) * count);
        *reply.mutable_queue() = queue->second;
        return Granted;
    }
    return NotNow;
}

// Starts the effect anew from now instead of prolonging it, unlike the builders' queue. States are
// keyed by effect, so another status with the same effect replaces the running one.
Refusal startEffect(PlayerState& player, const Row& item, DseUseItem& reply) {
    const int status = int(item.number("para1"));
    const std::string effectAndValue = tables::row("status", status).text("effect");
    int effect = 0, value = 0;
    // The text holds the effect and its value: "12;50" gives effect 12 with value 50. If no number
    // can be read, `effect` stays 0 and the item is refused.
    std::sscanf(effectAndValue.c_str(), "%d;%d", &effect, &value);
    if (!effect) return NotNow;
    ExState& state = player.states[effect];
    state.set_id(effect);
    state.set_type(status);
    state.set_val(value);
    state.set_starttime(worldTime());
    state.set_endtime(state.starttime() + int(item.number("para2")));
    *reply.add_state() = state;
    return Granted;
}

// Gives the whole content, without a draw: a chest with 2 of an item, opened 3 times, gives 6.
Refusal openChest(PlayerState& player, const Row& item, int count, DseUseItem& reply) {
    for (const auto& [id, each] : pairs(item.text("para"))) {
        player.items[id] += each * count;
        ExBagItem& given = *reply.mutable_reward()->add_item();
        given.set_id(id);
        given.set_count(each * count);
    }
    return Granted;
}

int useItem(Session& session, const DceUseItem& request, DseUseItem& reply) {
    PlayerState& player = session.player();
    const Row& item = tables::row("goods", request.itemid());
    const int count = request.itemcnt();
    if (count > rules::mostItemsAtOnce) return NoSuchItem;
    if (const Refusal refusal = City(player).takeItem(request.itemid(), count)) return refusal;
    const auto apply = [&] {
        switch (item.number("type")) {
            case game::ITEM_SUPPLIES: return useSupplies(player, item, count, reply);
            // Several at once would gain nothing, because `startEffect` does not add up durations.
            case game::ITEM_STATUS: return count == 1 ? startEffect(player, item, reply) : NotNow;
            case game::ITEM_CHEST: return openChest(player, item, count, reply);
            // Refuse all other items: the features that need them use them with requests of their own.
            default: return NotNow;
        }
    };
    if (const Refusal refusal = apply()) return refusal;
    reply.mutable_item()->set_id(request.itemid());
    // The count is read after the item has taken effect, since a chest can change the bag; an
    // entry that is gone counts as 0.
    reply.mutable_item()->set_count(player.items[request.itemid()]);
    player.fillTotals(reply.mutable_money(), reply.mutable_res());
    return Granted;
}

/// Adds items to the sample player's bag, so that no tab is empty and every type of item that `useItem` accepts can be tried.
void fillSampleBag(PlayerState& player, Realm&) {
    constexpr std::pair<int, int> belongings[] = {{200001, 1}, {200003, 3}, {200011, 2}, {200013, 2}, {200261, 5}, {200351, 6},
                                                  {200361, 3}, {200411, 1}, {200427, 2}, {200502, 1}, {200590, 1}};
    // `try_emplace` leaves the count of an item that the player already has, rather than resetting
    // it.
    for (const auto& [item, count] : belongings) player.items.try_emplace(item, count);
}

const OnSamplePlayer sampleBag(fillSampleBag);
const Answers<DceBuyItem, DseBuyItem> buying(buyItem);
const Answers<DceUseItem, DseUseItem> consuming(useItem);
}

}
