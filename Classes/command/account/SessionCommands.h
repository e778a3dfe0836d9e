#pragma once

#include <string>

#include "Classes/command/account/AccountCommand.h"
#include "Classes/model/account/ServerChoice.h"

namespace game {

/// Logs in with a named command. The game itself logs in through NetManager.
class LoginCommand : public CommandBase {
public:
    LoginCommand();
    bool handleRecieve(Dictionary* reply) override;

private:
    void describeNewPlayer();
    /// Reacts to the error message of a refused log-in: informs the player or starts the log-in again. Returns false and does nothing if
    /// the message is unknown.
    static bool turnAway(const std::string& message);
    void enter(Dictionary* params);
};

/// Requests the player's state. No server answers this command: see `InitDataParse::ask`.
class InitCommand : public CommandBase {
public:
    InitCommand() : CommandBase("login.init") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Logs the player out. If the answer has a "zoneName", the game returns to the loading scene.
class LogoutCommand : public CommandBase {
public:
    LogoutCommand() : CommandBase("logout") {}
    bool handleRecieve(Dictionary* reply) override;
    /// Logs out at once: handles a made-up answer to this command instead of asking the server.
    static void answerAtOnce(const std::string& zoneName, bool isReLogin);
};

/// Asks the server for a new account. Unused in the game.
class NewACCCommand : public CommandBase {
public:
    NewACCCommand() : CommandBase("new_account") {}

private:
    void handleAnswer(Dictionary* params) override;
    void handleError(Dictionary* params) override;
};

/// Stops the push notifications to this device. Unused in the game.
class UserCleanPostCommand : public CommandBase {
public:
    UserCleanPostCommand() : CommandBase("user.clean.post") {}
};

/// Asks the server whether a game master may switch to another server. If so, calls `switchTo`. No server answers this command.
class GMCommand : public CommandBase {
public:
    explicit GMCommand(const ServerChoice& server) : CommandBase("gm.ch.sv"), m_server(server) {}
    /// Switches to this server by a new log-in. Returns false and does nothing if `server` is invalid.
    static bool switchTo(const ServerChoice& server);

private:
    void handleAnswer(Dictionary*) override { switchTo(m_server); }
    void handleError(Dictionary* params) override;

    ServerChoice m_server;
};

/// Requests the list of all kingdoms. Unused in the game.
class GetAllServerListCommand : public AccountCommand {
public:
    GetAllServerListCommand() : AccountCommand("cross.server.ls") {}

private:
    void handleAnswer(Dictionary* params) override;
};

/// Stops the notifications and logs out. Unused in the game: see `requestLogOut`.
void leaveAccount(bool isReLogin);
/// Stores which versions of the scripts and image packs the server offers, and downloads the monsters' pack if necessary. `logIn` is the
/// answer to `LoginCommand`. As the game does not send this command, only the local servers call this function.
void announceDownloads(const engine::Dictionary* logIn);
/// Stores the server in `NetController`. For the next log-in, see `ServerChoice`.
void storeChosenServer(const ServerChoice& server);

}
