/*
 * Passes the reply of each queue command to the queue controller.
 */
#include "Classes/command/city/QueueCommands.h"

#include "Classes/command/answers.h"
#include "Classes/controller/city/QueueController.h"

namespace game {

void QueueOpenCommand::handleAnswer(Dictionary* params) { queues()->endOpenQueue(params); }

void QueueCCDCommand::handleAnswer(Dictionary* params) { queues()->endCCDQueue(params); }

void QueueFinishCommand::handleAnswer(Dictionary* params) { queues()->endFinishQueue(params); }

void QueueCancelCommand::handleAnswer(Dictionary* params) { queues()->endCancelQueue(params); }

void QueueRentCommand::handleAnswer(Dictionary* params) {
    updateGold(params);
    // Here the queue is nested under "queue" and is then treated like an unlocked one. Without it,
    // only the gold is updated.
    if (Dictionary* queue = params->dictForKey("queue")) queues()->endOpenQueue(queue);
}

}
