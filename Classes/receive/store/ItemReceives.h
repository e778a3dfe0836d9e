#pragma once

class DseBagItemLst;
class DseBuyItem;
class DseUseItem;

namespace game {

/// Handles the list of all items that the player holds.
class BagItemListReceive {
public:
    static void handleResponse(const DseBagItemLst& reply);
};

/// Handles the answer to buying an item.
class BuyItemReceive {
public:
    static void handleResponse(const DseBuyItem& reply, int index);
};

/// Handles the answer to using an item.
class UseItemReceive {
public:
    static void handleResponse(const DseUseItem& reply, int index);
};

}
