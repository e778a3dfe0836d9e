/*
 * Builds the requests that save and clear talents; an answer to clearing goes to updateGold, which
 * takes over the gold it reports.
 */
#include "Classes/command/lord/TalentCommands.h"

#include "Classes/command/answers.h"

namespace game {

TalentSaveCommand::TalentSaveCommand(const std::string& levels) : CommandBase("talent.save") { putParam("talentData", levels); }

TalentClearCommand::TalentClearCommand(const std::string& goodsUid) : CommandBase("talent.clear") { putParam("goodsUid", goodsUid); }

void TalentClearCommand::handleAnswer(Dictionary* params) { updateGold(params); }

}
