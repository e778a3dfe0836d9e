#include "Classes/net/request/store.h"

#include <map>

#include "Classes/net/request/send.h"
#include "DceBuyItem.pb.h"
#include "DceUseItem.pb.h"

namespace game::request {

namespace {
/// By the index that the answer will bear.
std::map<int, UsedItem> s_used;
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
    s_used[send(message, onlyOnce(outcome))] = {itemId, count};
}

UsedItem usedItem(int index) {
    const auto used = s_used.extract(index);
    return used ? used.mapped() : UsedItem();
}

}
