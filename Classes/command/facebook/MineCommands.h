#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

// Named commands for the gold mine. Unused in the game.

namespace game {

/// Base class of commands for the gold mine. A refusal shows the server's "errorCode" untranslated.
class MineCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

private:
    void handleError(Dictionary* params) override;
};

/// Claims the gold for connecting the account to the social network.
class FBGetGlodMineCommand : public MineCommand {
public:
    FBGetGlodMineCommand();
};

/// Asks friends for help in the player's mine.
class FBMineCallHelpCommand : public CommandBase {
public:
    FBMineCallHelpCommand();
};

/// Starts digging for gold in the player's mine, which must have all its miners.
class FBMineDigCommand : public MineCommand {
public:
    FBMineDigCommand();

private:
    void handleAnswer(Dictionary* params) override;
};

/// Requests the gold mines of friends.
class FBMineFriendsCommand : public CommandBase {
public:
    explicit FBMineFriendsCommand(const std::string& ids);
};

/// Sends the player to work in a friend's mine.
class FBMineHelpCommand : public CommandBase {
public:
    FBMineHelpCommand(int server, const std::string& uid, const std::string& ownName);
};

/// Invites friends to work in the player's mine.
class FBMineInviteCommand : public MineCommand {
public:
    FBMineInviteCommand();
};

/// Sends the player to work in the player's own mine.
class FBSendWorkerCommand : public MineCommand {
public:
    FBSendWorkerCommand();
};

/// Requests the list of friends who have helped in the player's mine.
class MineHelpInfoCommand : public MineCommand {
public:
    MineHelpInfoCommand();
};

}
