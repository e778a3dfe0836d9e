/*
 * Registers the handler for the DseInit reply, which stores the mail counts in the shared data and
 * then lets a new InitDataParse read the rest of the player's state from the same reply.
 */
#include "Classes/receive/account/InitReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/mail/MailCountObj.h"
#include "Classes/net/DataManager.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/account/InitDataParse.h"
#include "DseInit.pb.h"

namespace game {

static ReplyEntry<DseInit> s_entry(&InitReceive::handleResponse);

void InitReceive::handleResponse(const DseInit& reply) {
    ReceiveUtil::parseMailUnReadCount(reply.unreadmail(), true);
    data()->mailCount.totalMails = reply.totalmail();
    adopt(new InitDataParse)->parseData(reply);
}

}
