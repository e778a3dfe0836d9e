#pragma once

#include "Classes/net/Outcome.h"

/// The shop and the bag.
namespace game::request {

/// Buys entries of the shop table for gold.
void buyShopEntry(int type, int shopId, int count, const Outcome& outcome = {});
/// `itemType`: the item's kind in the goods table.
void useItem(int itemId, int count, int itemType, const Outcome& outcome = {});
struct UsedItem {
    int id = 0, count = 0;
};
/// What the use with this index, which has been answered, asked for. Forgotten once it is told.
UsedItem usedItem(int index);

}
