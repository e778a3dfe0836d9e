#include "Classes/command/world/TerritoryCommands.h"

#include "Classes/view/hud/UIComponent.h"

namespace game {

void WorldAllianceAreaCreateCommand::handleAnswer(Dictionary* params) {
    if (params->has("remainGold")) UIComponent::getInstance()->updateGold(params->intForKey("remainGold"));
    CommandBase::handleAnswer(params);
}

}
