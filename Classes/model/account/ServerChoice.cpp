/*
 * Keeps a chosen server in the device's stored defaults and hands it out once. `keep` checks and
 * writes the address, port, zone and player id, then sets the `pending` flag; `take` gives up
 * unless that flag is set, and removes it while reading. `followMovedServer` works on the same
 * "account_ip" entry, but replaces only the address.
 */
#include "Classes/model/account/ServerChoice.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/Settings.h"
#include "Classes/engine.h"

namespace game {

namespace {
constexpr const char* pending = "server_chosen";
/// The player's id on the chosen server. "game_uid" has the same id, but a log-in before the switch would overwrite it there.
constexpr const char* chosenUid = "server_chosen_uid";

// The parameter is `unsigned char` because `std::isalnum` is undefined for negative values, which
// a plain `char` can have for non-ASCII bytes.
bool isHost(const std::string& text) {
    constexpr std::size_t longest = 253;
    const auto fits = [](unsigned char letter) { return std::isalnum(letter) || letter == '.' || letter == '-' || letter == ':'; };
    return !text.empty() && text.size() <= longest && std::all_of(text.begin(), text.end(), fits);
}

bool isPort(const std::string& text) {
    constexpr int highest = 65535;
    const int port = engine::text::toInt(text);
    // Converting the number back rejects other spellings of it: "080" fails because
    // `std::to_string(80)` gives "80".
    return port > 0 && port <= highest && std::to_string(port) == text;
}
}

void followMovedServer() {
    const std::string stored = defaults()->getStringForKey("account_ip");
    for (const std::string& pair : CCCommonUtils::splitString(Settings::get("movedServers"), ";")) {
        const std::size_t middle = pair.find('=');
        // Without the check for an empty `stored`, a pair such as "=b" would match when no address
        // is stored.
        if (middle == std::string::npos || stored.empty() || stored != pair.substr(0, middle)) continue;
        defaults()->setStringForKey("account_ip", pair.substr(middle + 1));
        defaults()->flush();
        return;
    }
}

bool ServerChoice::keep() const {
    if (!isHost(host) || !isPort(port) || uid.empty()) return false;
    defaults()->setStringForKey("account_ip", host);
    defaults()->setStringForKey("account_port", port);
    defaults()->setStringForKey("account_zone", zone);
    defaults()->setStringForKey("game_uid", uid);
    defaults()->setStringForKey(chosenUid, uid);
    defaults()->setBoolForKey(pending, true);
    defaults()->flush();
    return true;
}

bool ServerChoice::take() {
    if (!defaults()->getBoolForKey(pending)) return false;
    uid = defaults()->getStringForKey(chosenUid, defaults()->getStringForKey("game_uid"));
    // The choice is used up even if the check at the end then fails, so a second call returns
    // false.
    for (const char* key : {pending, chosenUid}) defaults()->removeKey(key);
    defaults()->flush();
    host = defaults()->getStringForKey("account_ip");
    port = defaults()->getStringForKey("account_port");
    zone = defaults()->getStringForKey("account_zone");
    return !host.empty() && !port.empty() && !uid.empty();
}

}
