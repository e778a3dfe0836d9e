#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {

/// Passes named server events, dictionaries with "cmd" and "params", to the handlers that features have registered.
class PushBase {
public:
    using Handler = void (*)(engine::Dictionary* push);

    static void handleResponse(engine::Dictionary* push);
    /// See `EnterPush`.
    static void enter(const char* name, Handler handler);
};

/// Registers the handler of a named event when the library loads. A handler of several events has one line for each:
///
///     static EnterPush s_entry("push.mail", &MailPush::handleResponse);
struct EnterPush {
    EnterPush(const char* name, PushBase::Handler handler) { PushBase::enter(name, handler); }
};

}
