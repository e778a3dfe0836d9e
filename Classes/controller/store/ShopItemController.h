#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Entry of the store: `amount` pieces of an item for `price` gold.
class ShopItemLiteInfo : public Object {
public:
    ShopItemLiteInfo() = default;
    explicit ShopItemLiteInfo(const Dictionary* row);

    int id = 0;
    std::string icon, desc;
    int type = 0, type2 = 0;
    int isUse = 0;  // 1: the store offers this entry; 0: it does not
    int shopItemID = 0, amount = 0;
    int ishot = 0, hotPriority = 0;
    int group = 0;
    std::string groupName;
    int showPriority = 0;
    int buyLV = 0;  // required level of the castle
    int price = 0;
};

/// Offer of a shop. Unused in the game.
class ShopItemInfo : public Object {
public:
    void parse(const Dictionary* data);

    std::string itemId, effect1;
    int bought = 0, star = 0, value1 = 0, priceSell = 0, priceBuy = 0;
};

/// The entries of the store's table, with look-ups.
class ShopItemController : public Object {
public:
    static ShopItemController* getInstance();

    /// Returns the entry with this id; an empty entry for an unknown id.
    ShopItemLiteInfo& getShopItemLiteInfoById(int entryId) { return entries[entryId]; }
    /// Adds to `ids` all entries that sell the item, also those that are not offered at present.
    void getShopItemListByItemId(int itemId, std::vector<int>& ids) const;
    void getShopItemListByItemIdList(const std::vector<int>& itemIds, std::vector<int>& ids) const;
    /// Adds the ids, amounts and prices of the entries that sell the item and are offered.
    void getShopItemListByItemId(int itemId, std::vector<int>& ids, std::vector<int>& amounts, std::vector<float>& prices) const;

    std::map<int, ShopItemLiteInfo> entries;
    /// Ids of the entries on the store's pages: popular ones in `hotList`, then resources, war, boosts and the rest in the other lists.
    std::vector<int> hotList, groupList1, groupList2, groupList3, groupList4;
    /// Ids of the offered entries, by type.
    std::map<int, std::vector<int>> kindLists;

private:
    ShopItemController();
    void addToGroup(std::vector<int>& list, const ShopItemLiteInfo& entry) const;
};

inline ShopItemLiteInfo& shopEntry(int entryId) { return ShopItemController::getInstance()->getShopItemLiteInfoById(entryId); }

}
