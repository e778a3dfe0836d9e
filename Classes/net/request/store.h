#pragma once

#include "Classes/net/Outcome.h"

/// Requests about the shop and the player's items.
namespace game::request {

/// Buys `count` copies of an entry in the shop's table, for gold.
void buyShopEntry(int type, int shopId, int count, const Outcome& outcome = {});
/// Uses `count` copies of an item. `itemType` is the item's type in the table of goods.
void useItem(int itemId, int count, int itemType, const Outcome& outcome = {});
struct UsedItem {
    int id = 0, count = 0;
};
/// Returns the item that the `useItem` request with this index has used. Reply handlers can call this once for each request, because the
/// call removes the record.
UsedItem usedItem(int index);

}
