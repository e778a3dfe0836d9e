/*
 * Sends purchases, item uses, item making and wishes, and puts the replies into ToolController or
 * the global data. ToolCommand leads both granted and refused replies to apply, so a subclass has
 * to tell them apart by "errorCode" or pass the reply on to ToolController as it is. Where a reply
 * brings new balances, they are stored before the events go out, so listeners read current values.
 */
#include "Classes/command/store/ToolCommands.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/command/answers.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/ResourceType.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/net/CommandBase.h"

namespace game {

namespace {
// An empty "errorCode" counts as granted.
bool isRefused(const Dictionary* params) { return !params->stringForKey("errorCode").empty(); }

/// Shows the player the reason for a refusal. Returns false if the request was granted.
bool explainRefusal(const Dictionary* params) {
    // This only shows the reason; the caller must still return, and ToolCommand then runs the base
    // error handler as usual.
    if (isRefused(params)) showError(params);
    return isRefused(params);
}
}

void ToolCommand::handleAnswer(Dictionary* params) {
    apply(params);
    CommandBase::handleAnswer(params);
}

void ToolCommand::handleError(Dictionary* params) {
    apply(params);
    CommandBase::handleError(params);
}

// Buying and using items

ToolBuyCommand::ToolBuyCommand(int itemId, int count, bool silent) : ToolCommand("item.buy"), m_count(count), m_silent(silent) {
    putParam("itemId", std::to_string(itemId));
    putParam("num", count);
}

// m_silent is not part of the request. It is kept just to be passed on here with the count.
void ToolBuyCommand::apply(Dictionary* params) { items()->retBuyTool(params, m_silent, m_count); }

ToolHotBuyCommand::ToolHotBuyCommand(int itemId, int count, int price) : ToolCommand("hot.item.buy") {
    putParam("itemId", std::to_string(itemId));
    putParam("num", count);
    putParam("price", price);
}

void ToolHotBuyCommand::apply(Dictionary* params) { items()->retBuyTool(params, false, 1); }

ToolUseCommand::ToolUseCommand(const std::string& uuid, int count) : ToolCommand("item.use") {
    putParam("uuid", uuid);
    putParam("num", count);
}

void ToolUseCommand::apply(Dictionary* params) { items()->retUseTool(params); }

void ToolHotGetCommand::apply(Dictionary* params) { items()->retHotItems(params); }

void ShowStatusItemCommand::apply(Dictionary* params) {
    if (isRefused(params)) return;
    // Cleared only after the check for a refusal, so a refused request keeps the known effects. A
    // granted reply without "statusItems" leaves the list empty.
    items()->statusTimes.clear();
    const Array* statuses = params->arrayForKey("statusItems");
    // The effects are keyed by "type2", so of two entries with the same value the later one stays.
    for (unsigned i = 0; statuses && i < statuses->count(); ++i)
        if (Dictionary* status = statuses->dictAt(i)) items()->statusTimes[status->intForKey("type2")] = status;
}

// The travelling merchant

ToolMerchantBuyCommand::ToolMerchantBuyCommand(int itemId, int itemNum, int price, int priceType, int num)
    : ToolCommand("hot.item.v2.buy") {
    putParam("itemId", std::to_string(itemId));
    putParam("itemNum", itemNum);
    putParam("price", price);
    putParam("priceType", priceType);
    putParam("num", num);
}

void ToolMerchantBuyCommand::apply(Dictionary* params) {
    // A refusal leaves the balances alone and posts nothing from here.
    if (isRefused(params)) return;
    take(params, "remainGold", data()->playerInfo.gold);
    if (Dictionary* resources = params->dictForKey("resource")) data()->resourceInfo.setResourceData(resources);
    post("city_resources_update");
    // Comes after the gold and the resources are stored, so that code called from here works with
    // the balances after the purchase.
    items()->retBuyMerchantTool(params);
}

// Also serves ToolMerchantRefreshCommand, which differs only in the command's name, so both take
// the remaining gold from the reply.
void ToolMerchantGetCommand::apply(Dictionary* params) {
    if (isRefused(params)) return;
    items()->retMerchantItems(params);
    take(params, "remainGold", data()->playerInfo.gold);
    post("city_resources_update");
}

// Making items

ToolCreateCommand::ToolCreateCommand(int itemId) : ToolCommand("create.tool") { putParam("itemId", std::to_string(itemId)); }

void ToolCreateCommand::apply(Dictionary* params) { items()->retMakeTool(params); }

ToolHavestCommand::ToolHavestCommand(const std::string& quuid) : ToolCommand("havest.tool") { putParam("quuid", quuid); }

void ToolHavestCommand::apply(Dictionary* params) { items()->retGetMakeTool(params); }

// Wishes at the wishing well, which bring resources

void SacrificeGetCommand::apply(Dictionary* params) {
    if (explainRefusal(params)) return;
    data()->sacrificeInfo.parse(params);
    post("user.pray.info");
}

void SacrificeBuyCommand::apply(Dictionary* params) {
    if (explainRefusal(params)) return;
    // The wishing data is parsed from the top level of the reply, which also holds the gold, the
    // resources and the lucky hit.
    data()->sacrificeInfo.parse(params);
    take(params, "goldRemain", data()->playerInfo.gold);
    const std::pair<const char*, ResourceType> amounts[] = {{"WOOD", ResourceType::Wood},
                                                            {"FOOD", ResourceType::Food},
                                                            {"IRON", ResourceType::Iron},
                                                            {"STONE", ResourceType::Stone},
                                                            {"SILVER", ResourceType::Silver}};
    // The reply holds totals, which replace the old amounts: "WOOD" 1500 sets wood to 1500,
    // whatever it was before. A resource whose key is missing keeps its amount.
    for (const auto& [key, type] : amounts)
        if (params->has(key)) data()->resourceInfo.setAmount(type, params->intForKey(key));
    post("city_resources_update");
    // The event gets a dictionary in either case; it stays empty without a lucky hit, so listeners
    // can tell by its content. Note that the reply's "hit" is passed on as "hint".
    Dictionary* luck = Dictionary::create();
    if (params->has("hit"))
        fill(luck,
             {{"hint", params->stringForKey("hit")}, {"resource", params->stringForKey("resource")}, {"num", params->stringForKey("num")}});
    post("user.pray", luck);
}

}
