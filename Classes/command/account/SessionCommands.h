#pragma once

#include <string>

#include "Classes/command/account/AccountCommand.h"
#include "Classes/model/account/ServerChoice.h"

namespace game {

/// Logs in by name. The game itself logs in over the link, see NetManager.
class LoginCommand : public CommandBase {
public:
    LoginCommand();
    bool handleRecieve(Dictionary* reply) override;

private:
    void describeNewPlayer();
    /// False when the message is no reason to turn the player away.
    static bool turnAway(const std::string& message);
    void enter(Dictionary* params);
};

/// Asks for the player's whole state.
class InitCommand : public CommandBase {
public:
    InitCommand() : CommandBase("login.init") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Ends the log-in. Its answer leads back to the loading scene.
class LogoutCommand : public CommandBase {
public:
    LogoutCommand() : CommandBase("logout") {}
    bool handleRecieve(Dictionary* reply) override;
    /// Acts as if the answer had come.
    static void answerAtOnce(const std::string& zoneName, bool isReLogin);
};

/// Gives the account up on this device, and starts with a new one.
class NewACCCommand : public CommandBase {
public:
    NewACCCommand() : CommandBase("new_account") {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Tells the server to send this device no more notices.
class UserCleanPostCommand : public CommandBase {
public:
    UserCleanPostCommand() : CommandBase("user.clean.post") {}
};

/// A game master asks to go to another server.
class GMCommand : public CommandBase {
public:
    explicit GMCommand(const ServerChoice& server) : CommandBase("gm.ch.sv"), m_server(server) {}
    /// Logs in there at once; false, and nothing happens, when it is no address.
    static bool switchTo(const ServerChoice& server);

private:
    void handleAnswer(Dictionary*) override { switchTo(m_server); }
    void handleError(Dictionary* params) override;

    ServerChoice m_server;
};

/// Asks for all kingdoms.
class GetAllServerListCommand : public AccountCommand {
public:
    GetAllServerListCommand() : AccountCommand("cross.server.ls") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Silences what the device and the server would still tell of the account that is left, then logs out.
void leaveAccount(bool isReLogin);
/// Makes known the script package and the picture packs that the answer to a log-in names.
void announceDownloads(const engine::Dictionary* logIn);
/// Hands the address to the carrier of named commands.
void directCommandsTo(const ServerChoice& server);

}
