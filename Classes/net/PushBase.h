#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {

/// Routes server events in dictionary form ("cmd" and "params") to the feature that entered itself for the name.
class PushBase {
public:
    using Handler = void (*)(engine::Dictionary* push);

    static void handleResponse(engine::Dictionary* push);
    /// See EnterPush.
    static void enter(const char* name, Handler handler);
};

/// Enters the handler of a named event at load; a handler of several names has a line for each:
///
///     static EnterPush s_entry("push.mail", &MailPush::handleResponse);
struct EnterPush {
    EnterPush(const char* name, PushBase::Handler handler) { PushBase::enter(name, handler); }
};

}
