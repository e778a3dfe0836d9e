// The requests of the log-in (versions and the player's whole state), the heartbeat and the log-out.
#include "DceHeartbeat.pb.h"
#include "DceInit.pb.h"
#include "DceLogout.pb.h"
#include "DceVersion.pb.h"
#include "DseHeartbeat.pb.h"
#include "DseInit.pb.h"
#include "DseLogout.pb.h"
#include "DseTaskPush.pb.h"
#include "DseVersion.pb.h"
#include "server/Answers.h"
#include "server/Downloads.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "server/quests/Quests.h"
#include "server/worldTime.h"

namespace server {

namespace {
int beat(Session&, const DceHeartbeat&, DseHeartbeat& reply) {
    reply.set_time(std::to_string(worldTime()));
    return 0;
}

int tellVersion(Session&, const DceVersion&, DseVersion& reply) {
    reply.set_updatetype(0);
    reply.set_srvversion("1.0.0");
    downloads::announceData(reply);
    return 0;
}

int tellState(Session& session, const DceInit& request, DseInit& reply) {
    session.of<DceInit>() = request;
    session.player().fillInit(reply);
    OnLogIn::run(session, reply);
    session.of<DseTaskPush>() = questsOf(session.player());
    session.setLogInSent();
    return 0;
}

int logOut(Session& session, const DceLogout&, DseLogout&) {
    // After a log-out, the client has no chat lines any more, so the next log-in must send them again.
    session.player().hasHeardChat = false;
    return 0;
}

const Answers<DceHeartbeat, DseHeartbeat> beating(beat);
const Answers<DceVersion, DseVersion> versions(tellVersion);
const Answers<DceInit, DseInit> states(tellState);
const Answers<DceLogout, DseLogout> loggingOut(logOut);
}

}
