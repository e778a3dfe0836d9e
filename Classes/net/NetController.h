#pragma once

#include <functional>
#include <string>

#include "Classes/Ext/CCSafeObject.h"

namespace engine {
class Dictionary;
}

namespace game {

class CommandBase;

/// Carries named commands, and keeps which server and account the player chose. In the product nobody answers commands;
/// the local servers and tests put somebody there who does.
class NetController : public engine::Object {
public:
    static NetController* shared();
    static void purgeShared();

    /// Makes the "params" of the answer to a command, or null for no answer.
    using Answerer = std::function<engine::Dictionary*(const std::string& name, engine::Dictionary* params)>;
    void setAnswerer(Answerer answerer) { m_answerer = std::move(answerer); }
    /// Where nobody answers, the player is offered nothing that only commands can ask for.
    bool hasAnswerer() const { return m_answerer != nullptr; }
    /// The answer comes after this frame; without one the command is cancelled.
    void send(CommandBase* command);
    // There is no link to lose and no queue to wait in.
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
