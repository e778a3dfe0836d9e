#include "Classes/net/request/events.h"

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/send.h"
#include "DceActivityRank.pb.h"
#include "DceActivityThreeDays.pb.h"
#include "DceSimpleRank.pb.h"
#include "DceTaskReward.pb.h"

namespace game::request {

namespace {
DceActivityRank onEvent(int code, const std::string& eventId) {
    DceActivityRank message;
    message.set_type(code);
    message.set_id(text::toInt(eventId));
    return message;
}
}

void takeQuestReward(const std::string& questId) {
    DceTaskReward message;
    message.set_taskid(text::toInt(questId));
    send(message);
}

void events() {
    DceActivityRank message;
    message.set_type(op::events::List);
    send(message);
}

void eventDetails(const std::string& eventId) { send(onEvent(op::events::Details, eventId)); }

void eventHistory(const std::string& eventId) { send(onEvent(op::events::History, eventId)); }

void takeThreeDayReward(int goalId) {
    DceActivityThreeDays message;
    message.set_id(goalId);
    send(message);
}

void ranking(Ranking kind) {
    DceSimpleRank message;
    message.set_type(static_cast<int>(kind));
    send(message);
}

}
