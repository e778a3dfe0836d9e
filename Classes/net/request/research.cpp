#include "Classes/net/request/research.h"

#include "Classes/net/request/cityOperation.h"
#include "Classes/net/request/send.h"
#include "DceScienceLst.pb.h"

namespace game::request {

void researchStates() { send(DceScienceLst()); }

void startResearch(int researchId, int gold, Finish finish) {
    DceBaseModify message = cityOperation(finish == Finish::AtOnce ? 42 : 41);
    message.set_scienceid(researchId);
    message.set_gold(gold);
    send(message);
}

void reportResearched(int researchId, int queueId, engine::Callback* callback) {
    DceBaseModify message = cityOperation(43);
    message.set_scienceid(researchId);
    message.set_queueid(queueId);
    send(message, callback);
}

}
