#pragma once

#include "Classes/net/Outcome.h"

/// Requests about the shop and the bag.
namespace game::request {

/// Buys entries of the shop table for gold.
void buyShopEntry(int type, int shopId, int count, const Outcome& outcome = {});
/// `itemType` is the item's type in the goods table.
void useItem(int itemId, int count, int itemType, const Outcome& outcome = {});
struct UsedItem {
    int id = 0, count = 0;
};
/// Returns the item of the `useItem` request with this index, whose reply is being handled. The first call removes the record.
UsedItem usedItem(int index);

}
