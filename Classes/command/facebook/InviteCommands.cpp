/*
 * Builds requests whose constructors fix the server's command name and store the parameters;
 * sending is left to the caller. Inviter commands judge a refusal by the presence of "errorCode",
 * whatever its text.
 */
#include "Classes/command/facebook/InviteCommands.h"

#include "Classes/command/answers.h"

namespace game {

bool InviterCommand::isRefusal(const Dictionary* params) const { return params->has("errorCode"); }

InviteInfoCommand::InviteInfoCommand() : InviterCommand("invite.info") {}

InviteAcceptCommand::InviteAcceptCommand(const std::string& code) : InviterCommand("invite.accept") { putParam("code", code); }

InviteFBIdAcceptCommand::InviteFBIdAcceptCommand(const std::string& id) : InviterCommand("invite.fbId.accept") { putParam("fbId", id); }

FBCheckRequestCommand::FBCheckRequestCommand(const std::string& ids) : CommandBase("fbId.confirm") { putParam("ids", ids); }

// Replaces the inherited handling: CommandBase::handleError is not called for this request.
void FBCheckRequestCommand::handleError(Dictionary* params) { showError(params); }

FeedRecordCommand::FeedRecordCommand() : CommandBase("feed.record") {}

EvaluationCmd::EvaluationCmd() : CommandBase("grade.never.show") {}

}
