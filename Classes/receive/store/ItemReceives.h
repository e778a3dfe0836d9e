#pragma once

class DseBagItemLst;
class DseBuyItem;
class DseUseItem;

namespace game {

/// All items that the player holds.
class BagItemListReceive {
public:
    static void handleResponse(const DseBagItemLst& reply);
};

/// The answer to buying an item.
class BuyItemReceive {
public:
    static void handleResponse(const DseBuyItem& reply, int index);
};

/// The answer to using an item.
class UseItemReceive {
public:
    static void handleResponse(const DseUseItem& reply, int index);
};

}
