#pragma once

#include <string>

namespace engine {
class Dictionary;
}

namespace game {

class CommandBase;

/// Functions that convert messages to text. Unused in the game.
namespace LOGGER {

std::string sendConnectToServerMsgString(const std::string& address, int port);
std::string sendConnectToServerResultMsgString(bool connected);
/// The line does not contain the password.
std::string sendLoginClientMsgString(const std::string& user, const std::string& password, const std::string& zone,
                                     engine::Dictionary* params);
std::string clientMsgToString(const CommandBase& command);
std::string serverMsgToString(engine::Dictionary* message);
std::string msgToString(engine::Dictionary* message);

}

}
