#include "Classes/command/facebook/InviteCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/controller/GameController.h"

namespace game {

InviteInfoCommand::InviteInfoCommand() : CommandBase("invite.info") {}

InviteAcceptCommand::InviteAcceptCommand(const std::string& code) : CommandBase("invite.accept") { putParam("code", code); }

void InviteAcceptCommand::handleError(Dictionary* params) { handleAnswer(params); }

InviteFBIdAcceptCommand::InviteFBIdAcceptCommand(const std::string& id) : CommandBase("invite.fbId.accept") { putParam("fbId", id); }

FBCheckRequestCommand::FBCheckRequestCommand(const std::string& ids) : CommandBase("fbId.confirm") { putParam("ids", ids); }

void FBCheckRequestCommand::handleError(Dictionary* params) {
    GameController::getInstance()->removeWaitInterface();
    CCCommonUtils::flyText(lang(params->stringForKey("errorCode")));
}

FeedRecordCommand::FeedRecordCommand() : CommandBase("feed.record") {}

EvaluationCmd::EvaluationCmd() : CommandBase("grade.never.show") {}

}
