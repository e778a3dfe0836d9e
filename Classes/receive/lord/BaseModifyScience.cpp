#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/net/request/research.h"
#include "Classes/receive/city/BaseModifyReceive.h"
#include "DseBaseModify.pb.h"

// Research.

namespace game {

namespace {
enum Operation { Research = 41, ResearchAtOnce, Researched };

void buildScience(const DseBaseModify& reply) {
    if (reply.type() != Researched) BaseModifyReceive::dealResultDict(reply, true);
    if (Dictionary* queue = BaseModifyReceive::queueOf(reply)) {
        fill(queue, {{"itemObj", rowOf({{"itemId", reply.science().id()}})}});
        QueueController::getInstance()->addQueueInfo(queue);
    }
    // Levels, and what hangs on them, come with the list.
    request::researchStates();
    post("msg_science_cell_state");
}

const EnterCityAnswer s_answer({Research, ResearchAtOnce, Researched}, &buildScience);
}

}
