#include "Classes/command/city/QueueCommands.h"

#include "Classes/controller/city/QueueController.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

void QueueOpenCommand::handleAnswer(Dictionary* params) { QueueController::getInstance()->endOpenQueue(params); }

void QueueCCDCommand::handleAnswer(Dictionary* params) { QueueController::getInstance()->endCCDQueue(params); }

void QueueFinishCommand::handleAnswer(Dictionary* params) { QueueController::getInstance()->endFinishQueue(params); }

void QueueCancelCommand::handleAnswer(Dictionary* params) { QueueController::getInstance()->endCancelQueue(params); }

void QueueRentCommand::handleAnswer(Dictionary* params) {
    if (params->has("gold") && UIComponent::exists()) UIComponent::getInstance()->updateGold(params->intForKey("gold"));
    if (Dictionary* queue = params->dictForKey("queue")) QueueController::getInstance()->endOpenQueue(queue);
}

}
