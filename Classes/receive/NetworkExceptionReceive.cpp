/*
 * Ends the session when the server says so: closes the connection, marks the network manager as
 * replaced, and then lets the dialog for the push's type inform the player.
 */
#include "Classes/receive/NetworkExceptionReceive.h"

#include "Classes/Ext/texts.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "DseExceptionPush.pb.h"

namespace game {

static ReplyEntry<DseExceptionPush> s_entry(&NetworkExceptionReceive::handleResponse);

void NetworkExceptionReceive::handleResponse(const DseExceptionPush& push) {
    NetManager::getInstance()->CloseConnect();
    NetManager::getInstance()->setIsReplaced(true);
    // Other types show no dialog here, but the connection is closed by then.
    if (push.type() == 1)
        ConnectionDialogs::shared()->endGame(texts::someoneElseLoggedIn);
    else if (push.type() == 2)
        ConnectionDialogs::shared()->endGame(texts::serverEndedConnection);
}

}
