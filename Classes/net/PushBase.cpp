#include "Classes/net/PushBase.h"

#include <map>

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"

namespace game {

namespace {
std::map<std::string, PushBase::Handler>& table() {
    static std::map<std::string, PushBase::Handler> entries;
    return entries;
}

bool isWelcome(const std::string& name) {
    if (!data()->isPushReady && name != "init" && name != "init.error") return false;
    return name.rfind("push.territory.turret.", 0) != 0 || data()->functionOn3K7 == 1;
}

void handOver(const std::string& name, Dictionary* push) {
    const auto found = table().find(name);
    if (found == table().end())
        log::warning("Nobody handles %s", name.c_str());
    else
        found->second(push);
}
}

void PushBase::enter(const char* name, Handler handler) { table()[name] = handler; }

void PushBase::handleResponse(Dictionary* push) {
    if (!push) return;
    const std::string name = push->stringForKey("cmd");
    if (data()->isInBackground) {
        // The event of a payment must not be lost while the game is in the background. Store it until the game is back.
        if (name == "push.pay") data()->storedPush = push;
        return;
    }
    if (isWelcome(name) && !name.empty()) handOver(name, push);
}

}
