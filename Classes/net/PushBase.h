#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {

/// Passes events from a local server to their handlers. An event is a dictionary with its name under "cmd" and its data under "params".
class PushBase {
public:
    using Handler = void (*)(engine::Dictionary* push);

    static void handleResponse(engine::Dictionary* push);
    /// Registers a handler, see `PushEntry`.
    static void enter(const char* name, Handler handler);
};

/// Registers the handler of an event when the library loads. If a handler is for several events, write one such line for each of them:
///
///     static PushEntry s_entry("push.item.add", &ItemAddPush::handleResponse);
struct PushEntry {
    PushEntry(const char* name, PushBase::Handler handler) { PushBase::enter(name, handler); }
};

}
