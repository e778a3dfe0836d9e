#pragma once

#include "Classes/net/Outcome.h"

/// The shop and the bag.
namespace game::request {

/// Buys entries of the shop table for gold.
void buyShopEntry(int type, int shopId, int count, const Outcome& outcome = {});
/// `itemType`: the item's kind in the goods table.
void useItem(int itemId, int count, int itemType, const Outcome& outcome = {});

}
