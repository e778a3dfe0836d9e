/*
 * Builds the records of all items from the table "goods", and fills in the player's counts when
 * the server's state arrives. The constructor also prepares the sorted id lists; the init steps
 * below then pass the parts of the state to `initToolData`, `initToolReward` and
 * `initMerchanteInfo`. The controller lives until log-out, when `purgeData` drops it, and the next
 * `getInstance` builds a new one with empty counts. References to its records must therefore not
 * be kept beyond a log-out.
 */
#include "Classes/controller/store/ToolController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/rules/buildings.h"

// The items' records, and how many of each the player holds.

namespace game {

namespace {
ToolController* s_instance = nullptr;
const PurgeAtLogOut s_purge(&ToolController::purgeData);

const InitStepEntry s_shop(19, [](Dictionary* state) {
    const Dictionary* config = CCCommonUtils::castDict(state->objectForKey("dataConfig"));
    if (const Dictionary* shop = config->dictForKey("shop")) items()->buyCountLimit = shop->intForKey("k1");
});
const InitStepEntry s_items(35, [](Dictionary* state) {
    // The check matters: without a list, `initToolData` would set every count to 0.
    if (state->has("items")) items()->initToolData(state);
    if (state->has("store")) items()->initToolReward(state);
    if (Dictionary* merchant = state->dictForKey("businessMan")) items()->initMerchanteInfo(merchant);
});

/// Inserts an id into a list that is sorted by `number`. The id comes after others with the same value.
template <class Number>
void insertSorted(std::vector<int>& list, int id, Number number) {
    list.insert(std::upper_bound(list.begin(), list.end(), id, [&](int a, int b) { return number(a) < number(b); }), id);
}
}

ToolController* ToolController::getInstance() {
    if (!s_instance) s_instance = new ToolController;
    return s_instance;
}

void ToolController::purgeData() {
    if (s_instance) s_instance->release();
    s_instance = nullptr;
}

ToolController::ToolController() {
    const CCRapidXMLParser* tables = CCRapidXMLParser::getInstance();
    // The integer division puts a status of group 250 under 2.
    const Dictionary* statuses = tables->getGroupByKey("status");
    for (const std::string& id : statuses->keys())
        statusGroups[statuses->dictForKey(id)->intForKey("group") / 100].push_back(text::toInt(id));

    const Dictionary* goods = tables->getGroupByKey("goods");
    for (const std::string& key : goods->keys()) {
        const int id = text::toInt(key);
        // The record must be in the map before its id is sorted in, because the comparison reads
        // it there. The lambdas use the member `items` and not `toolInfo`, since `s_instance` is
        // still null here and `getInstance` would start another construction.
        const ToolInfo& item = items[id] = ToolInfo(goods->dictForKey(key));
        allItemIds.push_back(id);
        insertSorted(typeLists[item.type], id, [this](int each) { return items[each].orderNum; });
        if (item.priceAll > 0) insertSorted(allianceShopItems, id, [this](int each) { return items[each].allianceOrder; });
    }
    // This is a copy, so it has to wait until the loop has completed the list.
    type7Items = typeLists[7];
}

// Records and counts

ToolInfo& ToolController::getToolInfoById(int itemId) { return items[itemId]; }

// An empty `uuid` keeps the former one. The message goes out last, so that its receivers already
// find the new count.
void ToolController::addTool(int itemId, int count, const std::string& uuid) {
    ToolInfo& item = getToolInfoById(itemId);
    item.setCNT(count);
    if (!uuid.empty()) item.uuid = uuid;
    post("msg.tool.change", Integer::create(itemId));
}

// Goes through `allItemIds` and not the map, because `getToolInfoById` adds an empty record to the
// map for each unknown id.
int ToolController::getTotalCountInBag() {
    const ToolController* self = getInstance();
    return static_cast<int>(
        std::count_if(self->allItemIds.begin(), self->allItemIds.end(), [self](int id) { return self->items.at(id).getCNT() > 0; }));
}

// The map is sorted by id, so the item with the lowest id is found first.
int ToolController::getSPDItem(int queueKind) const {
    for (const auto& [id, item] : items)
        if (item.type == ITEM_SPEED_UP && rules::speedsUp(item.type2, queueKind) && item.getCNT() > 0) return id;
    return -1;
}

// Adds up the counts of up to ten consecutive ids, and stops at the first gap: from 100, if 103 is
// missing, only 100 to 102 count. `find` is used because `getToolInfoById` would fill the gap with
// an empty record.
int ToolController::getMateCntByType(int baseId) const {
    int sum = 0;
    for (int id = baseId; id < baseId + 10; ++id) {
        const auto item = items.find(id);
        if (item == items.end()) break;
        sum = plus(sum, item->second.getCNT());
    }
    return sum;
}

// `tab()` must be from 1 to 4, because `groupLists` has four elements.
void ToolController::addItemToList(const ToolInfo& item) { groupLists[item.tab() - 1].push_back(item.itemId); }

void ToolController::addToNewGoodsList(int itemId) {
    if (std::find(newItems.begin(), newItems.end(), itemId) == newItems.end()) newItems.push_back(itemId);
}

void ToolController::removeFromNewGoodsList(int itemId) {
    newItems.erase(std::remove(newItems.begin(), newItems.end(), itemId), newItems.end());
}

const std::vector<ToolRewardInfo>* ToolController::findToolRewards(int itemId) const {
    const auto chest = m_chests.find(itemId);
    return chest == m_chests.end() ? nullptr : &chest->second;
}

// Updates from the server

void ToolController::initToolData(Dictionary* data) {
    std::map<int, int> counts;
    const Array* list = data->arrayForKey("items");
    for (unsigned i = 0; list && i < list->count(); ++i)
        if (const Dictionary* entry = list->dictAt(i)) counts.emplace(entry->intForKey("itemId"), entry->intForKey("count"));
    // `counts[id]` is 0 for an item that the server has not listed, so items that the player no
    // longer holds are reset. If the server lists an item twice, `emplace` has kept the first
    // count.
    for (auto& [id, item] : items) item.setItemCnt(counts[id]);
    std::stable_sort(makeList.begin(), makeList.end(), sortMakeTool);
    post("msg.tool.change");
    // Update the bag, which may still be open after a lost connection.
    post("msg_refreash_tool_data");
}

// A chest without readable rewards gets no entry in `m_chests`, so `findToolRewards` returns null
// for it.
void ToolController::initToolReward(Dictionary* data) {
    const Array* chests = data->arrayForKey("store");
    for (unsigned i = 0; chests && i < chests->count(); ++i) {
        const Dictionary* chest = chests->dictAt(i);
        const Array* rewards = chest ? chest->arrayForKey("reward") : nullptr;
        for (unsigned j = 0; rewards && j < rewards->count(); ++j)
            if (const Dictionary* reward = rewards->dictAt(j)) m_chests[chest->intForKey("id")].emplace_back(reward);
    }
}

void ToolController::setStatusTime(int effect, int startTime, int endTime) {
    const int kind = CCCommonUtils::getToolType2ByEffectId(effect);
    // Effects that share a kind also share this entry, and the latest call replaces both times.
    if (kind != -1) statusTimes[kind] = rowOf({{"startTime", startTime}, {"endTime", endTime}});
}

}
