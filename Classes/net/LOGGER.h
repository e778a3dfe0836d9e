#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {

class CommandBase;

/// Writes named commands and server dictionaries as one line each, for whoever traces the protocol.
namespace LOGGER {

std::string sendConnectToServerMsgString(const std::string& address, int port);
std::string sendConnectToServerResultMsgString(bool connected);
/// The password is never written.
std::string sendLoginClientMsgString(const std::string& user, const std::string& password, const std::string& zone,
                                     engine::Dictionary* params);
std::string clientMsgToString(const CommandBase& command);
std::string serverMsgToString(engine::Dictionary* message);
/// {(int)level:5,(string)name:Ann}
std::string msgToString(engine::Dictionary* message);

}

}
