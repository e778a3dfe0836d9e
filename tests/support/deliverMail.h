#pragma once

#include "DseMailPush.pb.h"
#include "server/LocalServers.h"
#include "server/PlayerState.h"
#include "server/mail/Mail.h"

namespace server {

/// Delivers a mail to the sample player while the game is running.
inline void deliverMail(LocalServers& servers, const ExMail& mail) {
    DseMailPush push;
    servers.game().changePlayer(LocalServers::uid, [&](PlayerState& player) { push = fileAndReport(player, mail); });
    servers.game().push(push);
}

}
