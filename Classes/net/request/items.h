#pragma once

namespace engine {
class Callback;
}

/// Callbacks hear the outcome: null when the server refused or the link ended before it answered.
namespace game::request {

/// Buys entries of the shop table for gold.
void buyShopEntry(int type, int shopId, int count, engine::Callback* callback = nullptr);
/// `itemType`: the item's kind in the goods table.
void useItem(int itemId, int count, int itemType, engine::Callback* callback = nullptr);

}
