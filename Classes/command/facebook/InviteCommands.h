#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// Base class of the commands about the player's inviter. Even an empty "errorCode" is a refusal.
class InviterCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

private:
    bool isRefusal(const Dictionary* params) const override;
};

/// Requests the player's inviter, and the number of players whom the player has invited.
class InviteInfoCommand : public InviterCommand {
public:
    InviteInfoCommand();
};

/// Sets the player's inviter by the invitation code.
class InviteAcceptCommand : public InviterCommand {
public:
    explicit InviteAcceptCommand(const std::string& code);
};

/// Sets the player's inviter by the account on the social network.
class InviteFBIdAcceptCommand : public InviterCommand {
public:
    explicit InviteFBIdAcceptCommand(const std::string& id);
};

/// Asks which of these accounts on the social network have no account in the game. `ids` is separated by commas.
class FBCheckRequestCommand : public CommandBase {
public:
    explicit FBCheckRequestCommand(const std::string& ids);

private:
    void handleError(Dictionary* params) override;
};

/// Reports to the server that the player has posted to the social network. Unused in the game.
class FeedRecordCommand : public CommandBase {
public:
    FeedRecordCommand();
};

/// Reports that the player does not want to be asked for a rating again.
class EvaluationCmd : public CommandBase {
public:
    EvaluationCmd();
};

}
