/*
 * Builds the requests for the wall's defence and passes their answers to the troops controller or
 * the player's gold. TroopsCommand claims its replies by command name, while the others rely on
 * the answer and error handlers of CommandBase.
 */
#include "Classes/command/troops/WallCommands.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/answers.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

TroopsCommand::TroopsCommand(const std::string& name, const std::string& defenders, int mode) : CommandBase(name) {
    // Each id becomes a parameter name of its own: "12:0|15:0" sends 12 = 0 and 15 = 0. Entries
    // without exactly two parts are skipped.
    for (const std::string& entry : CCCommonUtils::splitString(defenders, "|")) {
        const std::vector<std::string> idAndValue = CCCommonUtils::splitString(entry, ":");
        if (idAndValue.size() == 2) putParam(idAndValue[0], text::toInt(idAndValue[1]));
    }
    if (mode >= 0) putParam("autoType", mode);
}

bool TroopsCommand::handleRecieve(Dictionary* reply) {
    const std::string name = reply->stringForKey("cmd");
    // Returning false marks the reply as not handled here; both names are accepted, whichever one
    // this command was sent with.
    if (name != "wall.defence" && name != "wall.prepare") return false;
    troops()->retSaveDefence(CCCommonUtils::castDict(reply->objectForKey("params")));
    return true;
}

TroopsAutoCommand::TroopsAutoCommand(int mode) : CommandBase("wall.auto.def") { putParam("autoType", mode); }

// Also receives errors, because handleError forwards to it.
void TroopsAutoCommand::handleAnswer(Dictionary* params) { troops()->retSaveAutoDefence(params); }

void AddDefenseCommand::handleError(Dictionary* params) {
    hintError(params);
    CommandBase::handleError(params);
}

void BuyCityDefCommand::handleAnswer(Dictionary* params) {
    // Without "remainGold" the stored gold stays as it is and no update is posted.
    if (params->has("remainGold")) {
        data()->playerInfo.gold = params->intForKey("remainGold");
        post("city_resources_update");
    }
    CommandBase::handleAnswer(params);
}

void BuyCityDefCommand::handleError(Dictionary* params) {
    CCCommonUtils::flyText(params->stringForKey("errorCode"));
    CommandBase::handleError(params);
}

}
