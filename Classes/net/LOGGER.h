#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {

class CommandBase;

/// Formats named commands and server messages as one line each, for tracing the protocol.
namespace LOGGER {

std::string sendConnectToServerMsgString(const std::string& address, int port);
std::string sendConnectToServerResultMsgString(bool connected);
/// The returned line does not contain the password.
std::string sendLoginClientMsgString(const std::string& user, const std::string& password, const std::string& zone,
                                     engine::Dictionary* params);
std::string clientMsgToString(const CommandBase& command);
std::string serverMsgToString(engine::Dictionary* message);
/// Returns the dictionary as text, for example {(int)level:5,(string)name:Ann}.
std::string msgToString(engine::Dictionary* message);

}

}
