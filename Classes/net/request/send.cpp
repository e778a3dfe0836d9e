/*
 * Passes a message and its outcome to the network manager, with the id found by the message's type
 * name.
 */
#include "Classes/net/request/send.h"

#include <google/protobuf/message.h>

#include "Classes/net/MessageIds.h"
#include "Classes/net/NetManager.h"

namespace game::request {

int send(const google::protobuf::Message& message, const Outcome& outcome) {
    NetManager* link = NetManager::getInstance();
    // Must come before SendMessage, which does not receive the outcome.
    link->setOutcome(outcome);
    return link->SendMessage(messageIds::of(message.GetTypeName()), &message);
}

Outcome onlyOnce(Outcome outcome) { return outcome.blocking().notRepeatable(); }

}
