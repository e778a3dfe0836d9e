/*
 * Claims a quest's reward. The id arrives as text and is turned into the number that the message
 * carries.
 */
#include "Classes/net/request/quests.h"

#include "Classes/engine.h"
#include "Classes/net/request/send.h"
#include "DceTaskReward.pb.h"

namespace game::request {

void takeQuestReward(const std::string& questId, const Outcome& outcome) {
    DceTaskReward message;
    message.set_taskid(text::toInt(questId));
    send(message, outcome);
}

}
