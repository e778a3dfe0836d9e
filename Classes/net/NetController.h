#pragma once

#include <functional>
#include <string>

#include "Classes/Ext/CCSafeObject.h"

namespace engine {
class Dictionary;
}

namespace game {

class CommandBase;

/// Sends named commands, and stores which server and account the player has chosen. Commands get replies only if an `Answerer` is set,
/// which local servers and tests do.
class NetController : public engine::Object {
public:
    static NetController* shared();
    static void purgeShared();

    /// Returns the "params" of the reply to a command, or null for no reply.
    using Answerer = std::function<engine::Dictionary*(const std::string& name, engine::Dictionary* params)>;
    void setAnswerer(Answerer answerer) { m_answerer = std::move(answerer); }
    /// If false, the player is not offered features that depend on named commands.
    bool hasAnswerer() const { return m_answerer != nullptr; }
    /// Sends a command. The reply is handled at the end of the frame; without a reply, the command is cancelled.
    void send(CommandBase* command);
    // Commands are passed directly to the `Answerer`. There is no connection to close and no queue to clear, so these functions do nothing.
    bool isConnected() const { return true; }
    void disconnect() {}
    void clearRequestQueue() {}
    void cancelForTarget(engine::Object*) {}

    int connectErrorCount = 0;
    std::string ip;
    int port = 80;
    std::string zone;
    int serverId = 1;
    bool isChangingServer = false;
    bool isLogout = false;
    bool firstReconnect = true;

private:
    Answerer m_answerer;
};

}
