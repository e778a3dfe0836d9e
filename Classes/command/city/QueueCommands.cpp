#include "Classes/command/city/QueueCommands.h"

#include "Classes/controller/city/QueueController.h"
#include "Classes/view/hud/UIComponent.h"

namespace game {

void QueueOpenCommand::handleAnswer(Dictionary* params) { queues()->endOpenQueue(params); }

void QueueCCDCommand::handleAnswer(Dictionary* params) { queues()->endCCDQueue(params); }

void QueueFinishCommand::handleAnswer(Dictionary* params) { queues()->endFinishQueue(params); }

void QueueCancelCommand::handleAnswer(Dictionary* params) { queues()->endCancelQueue(params); }

void QueueRentCommand::handleAnswer(Dictionary* params) {
    if (params->has("gold") && UIComponent::exists()) hud()->updateGold(params->intForKey("gold"));
    if (Dictionary* queue = params->dictForKey("queue")) queues()->endOpenQueue(queue);
}

}
