/*
 * Updates the gold from "remainGold" before the usual handling of a success.
 */
#include "Classes/command/world/TerritoryCommands.h"

#include "Classes/command/answers.h"

namespace game {

void WorldAllianceAreaCreateCommand::handleAnswer(Dictionary* params) {
    updateGold(params, "remainGold");
    CommandBase::handleAnswer(params);
}

}
