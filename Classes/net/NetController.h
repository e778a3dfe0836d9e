#pragma once

#include <functional>
#include <string>

#include "Classes/Ext/CCSafeObject.h"

namespace engine {
class Dictionary;
}

namespace game {

class CommandBase;

/// Sends named commands: requests that consist of a name and parameters. Only an `Answerer` replies to them, which local servers and tests
/// set. Connections do not use the server that is stored here.
class NetController : public engine::Object {
public:
    static NetController* shared();
    static void purgeShared();

    /// Function that answers a named command. It returns the entry "params" of the reply, or null for no reply.
    using Answerer = std::function<engine::Dictionary*(const std::string& name, engine::Dictionary* params)>;
    void setAnswerer(Answerer answerer) { m_answerer = std::move(answerer); }
    /// Returns true if named commands can get a reply.
    bool hasAnswerer() const { return m_answerer != nullptr; }
    /// Sends a command. Its reply is handled at the end of the frame. If there is no reply, the command is cancelled.
    void send(CommandBase* command);
    // Named commands use no connection and no queue. So `isConnected` is always true, and the other three functions do nothing.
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
