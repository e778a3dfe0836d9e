/*
 * Fills the messages for the version check, the initial state and the log-out, and sends them. The
 * first two mark a copy of the caller's outcome as not repeatable.
 */
#include "Classes/net/request/account.h"

#include "Classes/net/request/send.h"
#include "DceInit.pb.h"
#include "DceLogout.pb.h"
#include "DceVersion.pb.h"

namespace game::request {

void version(const std::string& applicationVersion, const Outcome& outcome) {
    DceVersion message;
    message.set_appversion(applicationVersion);
    send(message, Outcome(outcome).notRepeatable());
}

void initialState(int languageMark, const Outcome& outcome) {
    DceInit message;
    message.set_language(languageMark);
    send(message, Outcome(outcome).notRepeatable());
}

void logout(const Outcome& outcome) { send(DceLogout(), outcome); }

}
