/*
 * Passes the named pushes about added items, removed items and the merchant on to the tool
 * controller. The static entries tie each push name to its handler. A push without "params"
 * changes nothing.
 */
#include "Classes/receive/store/ItemPushes.h"

#include "Classes/controller/store/ToolController.h"
#include "Classes/net/PushBase.h"

namespace game {

static PushEntry s_added("push.item.add", &ItemAddPush::handleResponse);
static PushEntry s_removed("push.item.del", &ItemDelPush::handleResponse);
static PushEntry s_merchant("push.businessman.refresh", &MerchantePush::handleResponse);

void ItemAddPush::handleResponse(Dictionary* push) {
    if (Dictionary* params = push->dictForKey("params")) items()->pushAddTool(params);
}

void ItemDelPush::handleResponse(Dictionary* push) {
    if (Dictionary* params = push->dictForKey("params")) items()->pushDelTool(params);
}

void MerchantePush::handleResponse(Dictionary* push) {
    if (Dictionary* params = push->dictForKey("params")) items()->initMerchanteInfo(params);
}

}
