#include "Classes/command/world/TerritoryCommands.h"

#include "Classes/view/hud/UIComponent.h"

namespace game {

void WorldAllianceAreaCreateCommand::handleAnswer(Dictionary* params) {
    if (params->has("remainGold")) hud()->updateGold(params->intForKey("remainGold"));
    CommandBase::handleAnswer(params);
}

}
