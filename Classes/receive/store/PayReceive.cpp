/*
 * Replaces the stored offers with the pushed ones, notes the time of loading, and then tells the
 * view and the payment controller. An empty push is ignored, so the earlier offers stay.
 */
#include "Classes/receive/store/PayReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DsePayPush.pb.h"

namespace game {

static ReplyEntry<DsePayPush> s_entry(&PayReceive::handlePayPushResponse);

void PayReceive::handlePayPushResponse(const DsePayPush& push) {
    if (!push.pay_size()) return;
    GoldExchangeItem::replaceAll(listOf(push.pay(), &ReceiveUtil::parsePayData));
    data()->exchangeLoadTime = data()->getWorldTime();
    // Without a positive id, the earlier `popupId` stays.
    if (push.id() > 0) data()->popupId = std::to_string(push.id());
    ReceiveUtil::tell("GoldExchangeView_refresh");
    payments()->noteNewPacks();
}

}
