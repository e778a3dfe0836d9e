#include "Classes/controller/account/LogOut.h"
#include "Classes/net/DataManager.h"
#include "DseLogout.pb.h"

namespace game {

/// The server has ended the log-in.
static EnterReply<DseLogout> s_entry([](const DseLogout&) { logOut(); });

}
