/*
 * Sends purchases and item uses, both guarded by `onlyOnce`. A use also leaves a record of the
 * item and count, which `usedItem` later hands out by the request's index.
 */
#include "Classes/net/request/store.h"

#include "Classes/net/request/Remembered.h"
#include "DceBuyItem.pb.h"
#include "DceUseItem.pb.h"

namespace game::request {

namespace {
// Shared by `useItem`, which adds a record, and `usedItem`, which takes it out.
Remembered<UsedItem> s_used;
}

void buyShopEntry(int type, int shopId, int count, const Outcome& outcome) {
    DceBuyItem message;
    message.set_type(type);
    message.set_shopid(shopId);
    message.set_shopcnt(count);
    send(message, onlyOnce(outcome));
}

void useItem(int itemId, int count, int itemType, const Outcome& outcome) {
    DceUseItem message;
    message.set_type(1);
    message.set_itemid(itemId);
    message.set_itemcnt(count);
    message.set_itemtype(itemType);
    s_used.send(message, onlyOnce(outcome), {itemId, count});
}

UsedItem usedItem(int index) { return s_used.take(index); }

}
