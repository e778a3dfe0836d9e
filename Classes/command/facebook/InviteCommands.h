#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// A command about the inviter: even an empty "errorCode" is a refusal.
class InviterCommand : public CommandBase {
public:
    using CommandBase::CommandBase;

private:
    bool isRefusal(const Dictionary* params) const override;
};

/// Who invited the player, and how many he has invited.
class InviteInfoCommand : public InviterCommand {
public:
    InviteInfoCommand();
};

/// Names the inviter by his code.
class InviteAcceptCommand : public InviterCommand {
public:
    explicit InviteAcceptCommand(const std::string& code);
};

/// Names the inviter by his account on the social network.
class InviteFBIdAcceptCommand : public InviterCommand {
public:
    explicit InviteFBIdAcceptCommand(const std::string& id);
};

/// Which of these accounts of the social network, with commas between them, have no game.
class FBCheckRequestCommand : public CommandBase {
public:
    explicit FBCheckRequestCommand(const std::string& ids);

private:
    void handleError(Dictionary* params) override;
};

/// Tells the server of a post to the player's feed.
class FeedRecordCommand : public CommandBase {
public:
    FeedRecordCommand();
};

/// The player does not want to be asked for a rating again.
class EvaluationCmd : public CommandBase {
public:
    EvaluationCmd();
};

}
