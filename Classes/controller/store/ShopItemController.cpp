/*
 * Loads the table "ShopItem" once, when the controller is first requested, and sorts its entries
 * into lists for the store's pages. The constructor turns each row into a `ShopItemLiteInfo`,
 * keeps it in `entries`, and puts just its id into the other lists. The look-ups by item search
 * all of `entries`, so their results come in ascending order of entry id.
 */
#include "Classes/controller/store/ShopItemController.h"

#include "Classes/model/CCRapidXMLParser.h"

namespace game {

ShopItemLiteInfo::ShopItemLiteInfo(const Dictionary* row) {
    id = row->intForKey("id");
    icon = row->stringForKey("icon");
    desc = row->stringForKey("desc");
    type = row->intForKey("type");
    type2 = row->intForKey("type2");
    isUse = row->intForKey("isUse");
    shopItemID = row->intForKey("shopItemID");
    amount = row->intForKey("amount");
    ishot = row->intForKey("ishot");
    hotPriority = row->intForKey("hotPriority");
    group = row->intForKey("group");
    groupName = row->stringForKey("groupName");
    showPriority = row->intForKey("showPriority");
    buyLV = row->intForKey("buyLV");
    price = row->intForKey("price");
}

void ShopItemInfo::parse(const Dictionary* data) {
    itemId = data->stringForKey("itemId");
    bought = data->intForKey("bought");
    star = data->intForKey("star");
    effect1 = data->stringForKey("effect1");
    value1 = data->intForKey("value1");
    priceSell = data->intForKey("price_sell");
    priceBuy = data->intForKey("price_buy");
}

ShopItemController* ShopItemController::getInstance() {
    static auto* instance = new ShopItemController;
    return instance;
}

ShopItemController::ShopItemController() {
    const Dictionary* group = CCRapidXMLParser::getInstance()->getGroupByKey("ShopItem");
    std::vector<int>* const shelves[] = {&groupList1, &groupList2, &groupList3, &groupList4};
    for (const std::string& key : group->keys()) {
        const ShopItemLiteInfo entry(group->dictForKey(key));
        // The entry has to be stored before its id enters a list, because `addToGroup` looks up
        // the ids already listed with `entries.at`, which throws for an unknown id.
        entries[entry.id] = entry;
        if (entry.isUse == 1) kindLists[entry.type].push_back(entry.id);
        if (entry.ishot == 1) addToGroup(hotList, entry);
        // A popular entry is listed twice: in `hotList` and on the page of its group.
        if (entry.group >= 1 && entry.group <= 4) addToGroup(*shelves[entry.group - 1], entry);
    }
}

// Keeps the list in ascending order of `showPriority`, with equal values in order of insertion: 15
// goes between 10 and 20, and a second 20 after the first. Entries of group 0 are left out, even
// from `hotList`.
void ShopItemController::addToGroup(std::vector<int>& list, const ShopItemLiteInfo& entry) const {
    if (!entry.isUse || !entry.group) return;
    const auto later = [&](int id) { return entries.at(id).showPriority > entry.showPriority; };
    list.insert(std::find_if(list.begin(), list.end(), later), entry.id);
}

void ShopItemController::getShopItemListByItemId(int itemId, std::vector<int>& ids) const {
    for (const auto& [id, entry] : entries)
        if (entry.shopItemID == itemId) ids.push_back(id);
}

// The results follow the order of `itemIds`, and an item that is named twice adds its entries
// twice.
void ShopItemController::getShopItemListByItemIdList(const std::vector<int>& itemIds, std::vector<int>& ids) const {
    for (int itemId : itemIds) getShopItemListByItemId(itemId, ids);
}

// The same position in the three lists describes the same entry, provided that they had equal
// lengths before the call, because this only appends.
void ShopItemController::getShopItemListByItemId(int itemId, std::vector<int>& ids, std::vector<int>& amounts,
                                                 std::vector<float>& prices) const {
    for (const auto& [id, entry] : entries) {
        if (entry.shopItemID != itemId || entry.isUse != 1) continue;
        ids.push_back(id);
        amounts.push_back(entry.amount);
        prices.push_back(static_cast<float>(entry.price));
    }
}

}
