/*
 * Builds and sends the requests about timed events. The list, the details and the history share
 * one message type and differ in their code, while the three-day reward has its own message type
 * without a code.
 */
#include "Classes/net/request/events.h"

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/send.h"
#include "DceActivityRank.pb.h"
#include "DceActivityThreeDays.pb.h"

namespace game::request {

namespace {
// The model's string id becomes a number here. `events` does not use this function, because the
// list needs no id.
DceActivityRank onEvent(int code, const std::string& eventId) {
    DceActivityRank message;
    message.set_type(code);
    message.set_id(text::toInt(eventId));
    return message;
}
}

void events(const Outcome& outcome) {
    DceActivityRank message;
    message.set_type(op::events::List);
    send(message, outcome);
}

void eventDetails(const std::string& eventId, const Outcome& outcome) { send(onEvent(op::events::Details, eventId), outcome); }

void eventHistory(const std::string& eventId, const Outcome& outcome) { send(onEvent(op::events::History, eventId), outcome); }

void takeThreeDayReward(int goalId, const Outcome& outcome) {
    DceActivityThreeDays message;
    message.set_id(goalId);
    send(message, onlyOnce(outcome));
}

}
