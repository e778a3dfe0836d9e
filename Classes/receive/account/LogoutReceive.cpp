/*
 * Registers the handler for DseLogout, which ignores the message's content and calls logOut at
 * once.
 */
#include "Classes/receive/account/LogoutReceive.h"

#include "Classes/controller/account/LogOut.h"
#include "Classes/net/DataManager.h"
#include "DseLogout.pb.h"

namespace game {

static ReplyEntry<DseLogout> s_entry(&LogoutReceive::handleResponse);

void LogoutReceive::handleResponse(const DseLogout&, int) { logOut(); }

}
