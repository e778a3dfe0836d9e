/*
 * Takes over the initial state from the server's reply: first the mail counts, then what
 * `InitDataParse` reads from the same reply.
 */
#include "Classes/receive/InitReceive.h"

#include "Classes/model/GlobalData.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/InitDataParse.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseInit.pb.h"

namespace game {

static EnterReply<DseInit> s_entry(&InitReceive::handleResponse);

void InitReceive::handleResponse(const DseInit& reply) {
    // With fewer than three counts, the old ones stay and no notification is posted.
    ReceiveUtil::parseMailUnReadCount(reply.unreadmail(), true);
    GlobalData::shared()->totalMail = reply.totalmail();
    adopt(new InitDataParse)->parseData(reply);
}

}
