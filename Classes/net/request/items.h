#pragma once

namespace game::request {

/// Buys entries of the shop table for gold.
void buyShopEntry(int shopId, int count);
/// `itemType`: the item's kind in the goods table.
void useItem(int itemId, int count, int itemType);

}
