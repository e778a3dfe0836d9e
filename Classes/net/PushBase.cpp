#include "Classes/net/PushBase.h"

#include <map>

#include "Classes/engine.h"

namespace game {

namespace {
std::map<std::string, PushBase::Handler>& table() {
    static std::map<std::string, PushBase::Handler> entries;
    return entries;
}
}

void PushBase::enter(const char* name, Handler handler) { table()[name] = handler; }

void PushBase::handleResponse(Dictionary* push) {
    if (!push) return;
    auto found = table().find(push->stringForKey("cmd"));
    if (found != table().end()) found->second(push);
}

}
