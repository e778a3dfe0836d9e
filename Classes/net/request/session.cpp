/*
 * Sends the application version, the language for the initial state, and the log-out. None of
 * these requests passes an outcome, so the default one applies.
 */
#include "Classes/net/request/session.h"

#include "Classes/net/request/send.h"
#include "DceInit.pb.h"
#include "DceLogout.pb.h"
#include "DceVersion.pb.h"

namespace game::request {

void version(const std::string& applicationVersion) {
    DceVersion message;
    message.set_appversion(applicationVersion);
    send(message);
}

void initialState(int languageMark) {
    DceInit message;
    message.set_language(languageMark);
    send(message);
}

void logout() { send(DceLogout()); }

}
