#include "Classes/command/lord/TalentCommands.h"

#include "Classes/view/hud/UIComponent.h"

namespace game {

TalentSaveCommand::TalentSaveCommand(const std::string& levels) : CommandBase("talent.save") { putParam("talentData", levels); }

TalentClearCommand::TalentClearCommand(const std::string& goodsUid) : CommandBase("talent.clear") { putParam("goodsUid", goodsUid); }

void TalentClearCommand::handleAnswer(Dictionary* params) {
    if (params->has("gold")) hud()->updateGold(params->intForKey("gold"));
}

}
