#include "Classes/net/request/research.h"

#include "Classes/net/operations.h"
#include "Classes/net/request/cityOperation.h"
#include "Classes/net/request/send.h"
#include "DceScienceLst.pb.h"

namespace game::request {

void researchStates() { send(DceScienceLst()); }

void startResearch(int researchId, int gold, Finish finish) {
    DceBaseModify message = cityOperation(finish == Finish::AtOnce ? op::city::ResearchAtOnce : op::city::Research);
    message.set_scienceid(researchId);
    message.set_gold(gold);
    send(message);
}

void reportResearched(int researchId, int queueId, engine::Callback* callback) {
    DceBaseModify message = cityOperation(op::city::Researched);
    message.set_scienceid(researchId);
    message.set_queueid(queueId);
    send(message, callback);
}

}
