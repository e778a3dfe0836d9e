#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// A command of the gold mine whose refusal is shown as the server words it.
class MineCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

private:
    void handleError(Dictionary* params) override;
};

/// Takes the gold for binding the account.
class FBGetGlodMineCommand : public MineCommand {
public:
    FBGetGlodMineCommand();
};

/// Calls friends to the mine.
class FBMineCallHelpCommand : public CommandBase {
public:
    FBMineCallHelpCommand();
};

/// Lets a full mine dig.
class FBMineDigCommand : public MineCommand {
public:
    FBMineDigCommand();

private:
    void handleAnswer(Dictionary* params) override;
};

/// The mines of these friends.
class FBMineFriendsCommand : public CommandBase {
public:
    explicit FBMineFriendsCommand(const std::string& ids);
};

/// Works in a friend's mine.
class FBMineHelpCommand : public CommandBase {
public:
    FBMineHelpCommand(int server, const std::string& uid, const std::string& ownName);
};

/// Invites friends to the mine.
class FBMineInviteCommand : public MineCommand {
public:
    FBMineInviteCommand();
};

/// The player works in his own mine.
class FBSendWorkerCommand : public MineCommand {
public:
    FBSendWorkerCommand();
};

/// Who has helped him.
class MineHelpInfoCommand : public MineCommand {
public:
    MineHelpInfoCommand();
};

}
