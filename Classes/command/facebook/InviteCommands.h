#pragma once

#include <string>

#include "Classes/net/CommandBase.h"

namespace game {

/// Who invited the player, and how many he has invited.
class InviteInfoCommand : public CommandBase {
public:
    InviteInfoCommand();
};

/// Names the inviter by his code. The callback hears refusals too, with their "errorCode".
class InviteAcceptCommand : public CommandBase {
public:
    explicit InviteAcceptCommand(const std::string& code);

private:
    void handleError(Dictionary* params) override;
};

/// Names the inviter by his account on the social network.
class InviteFBIdAcceptCommand : public CommandBase {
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
