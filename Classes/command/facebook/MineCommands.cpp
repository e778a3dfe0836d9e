/*
 * Builds the gold mine's requests and applies the answer to digging. Constructors only set the
 * command name and parameters. Commands derived from MineCommand show a refusal as flying text,
 * while those derived directly from CommandBase keep its handling.
 */
#include "Classes/command/facebook/MineCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

// Adds the text to the inherited handling, so CommandBase still processes the refusal afterwards.
void MineCommand::handleError(Dictionary* params) {
    CCCommonUtils::flyText(params->stringForKey("errorCode"));
    CommandBase::handleError(params);
}

FBGetGlodMineCommand::FBGetGlodMineCommand() : MineCommand("mine.bind") {}

FBMineCallHelpCommand::FBMineCallHelpCommand() : CommandBase("mine.callHelp") {}

FBMineDigCommand::FBMineDigCommand() : MineCommand("mine.dig") {}

void FBMineDigCommand::handleAnswer(Dictionary* params) {
    take(params, "gold", data()->playerInfo.gold);
    SocialController::getInstance()->parseCollect(params);
    // Posted after the gold and the mine's state are taken over, so listeners that read them find
    // the values of this answer.
    post("city_resources_update");
    CommandBase::handleAnswer(params);
}

FBMineFriendsCommand::FBMineFriendsCommand(const std::string& ids) : CommandBase("mine.friend") { putParam("ids", ids); }

FBMineHelpCommand::FBMineHelpCommand(int server, const std::string& uid, const std::string& ownName) : CommandBase("mine.help") {
    putParam("server", server);
    putParam("gUid", uid);
    putParam("fbName", ownName);
}

FBMineInviteCommand::FBMineInviteCommand() : MineCommand("mine.invite") {}

FBSendWorkerCommand::FBSendWorkerCommand() : MineCommand("mine.self") {}

MineHelpInfoCommand::MineHelpInfoCommand() : MineCommand("mine.help.info") {}

}
