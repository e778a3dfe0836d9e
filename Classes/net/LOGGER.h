#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {

class CommandBase;

/// Functions that convert requests and server messages to one line of text each. Unused in the game.
namespace LOGGER {

std::string sendConnectToServerMsgString(const std::string& address, int port);
std::string sendConnectToServerResultMsgString(bool connected);
/// Returns the log line for a log-in request. The line does not contain the password.
std::string sendLoginClientMsgString(const std::string& user, const std::string& password, const std::string& zone,
                                     engine::Dictionary* params);
std::string clientMsgToString(const CommandBase& command);
std::string serverMsgToString(engine::Dictionary* message);
/// Returns a message as text, with the type of each value. Example: {(int)level:5,(string)name:Ann}
std::string msgToString(engine::Dictionary* message);

}

}
