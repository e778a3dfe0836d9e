/*
 * Stores a chosen server and account in the device's user defaults, to be read back once. `keep`
 * writes the values and a flag; `take` clears the flag and loads them, so a second `take` without
 * a new `keep` returns false.
 */
#include "Classes/controller/account/ServerChoice.h"

#include "Classes/engine.h"

namespace game {

namespace {
constexpr const char* pending = "server_chosen";
UserDefaults* defaults() { return UserDefaults::sharedUserDefault(); }
}

void ServerChoice::keep() const {
    defaults()->setStringForKey("account_ip", host);
    defaults()->setStringForKey("account_port", port);
    defaults()->setStringForKey("account_zone", zone);
    defaults()->setStringForKey("game_uid", uid);
    defaults()->setBoolForKey(pending, true);
    defaults()->flush();
}

bool ServerChoice::take() {
    if (!defaults()->getBoolForKey(pending)) return false;
    defaults()->removeKey(pending);
    defaults()->flush();
    host = defaults()->getStringForKey("account_ip");
    port = defaults()->getStringForKey("account_port");
    zone = defaults()->getStringForKey("account_zone");
    uid = defaults()->getStringForKey("game_uid");
    // The zone may be empty; the other values may not.
    return !host.empty() && !port.empty() && !uid.empty();
}

}
