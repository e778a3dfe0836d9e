/*
 * Acts on the answer to the log-in: a pass leads to the version request, and a refusal ends the
 * game with a text chosen by its type. Refusals of types other than 1 and 2 change nothing here.
 */
#include "Classes/receive/account/AuthReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/request/account.h"
#include "DseAuthState.pb.h"

namespace game {

static ReplyEntry<DseAuthState> s_entry(&AuthReceive::handleResponse);

void AuthReceive::handleResponse(const DseAuthState& reply) {
    if (reply.pass())
        request::version(data()->clientVersion);
    else if (reply.type() == 1)
        ConnectionDialogs::shared()->endGame(texts::accountCannotEnter);
    else if (reply.type() == 2)
        ConnectionDialogs::shared()->endGame(texts::serverUnderMaintenance);
}

}
