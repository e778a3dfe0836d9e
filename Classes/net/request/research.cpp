/*
 * Requests the research list, starts a research and reports one whose time has run. The last two
 * share the city operation message.
 */
#include "Classes/net/request/research.h"

#include "Classes/net/operations.h"
#include "Classes/net/request/cityOperation.h"
#include "Classes/net/request/send.h"
#include "DceScienceLst.pb.h"

namespace game::request {

void researchStates(const Outcome& outcome) { send(DceScienceLst(), outcome); }

void startResearch(int researchId, int gold, Finish finish, const Outcome& outcome) {
    // Only the operation code tells the two ways of finishing apart; research id and gold are
    // filled in alike.
    DceBaseModify message = cityOperation(finish == Finish::AtOnce ? op::city::ResearchAtOnce : op::city::Research);
    message.set_scienceid(researchId);
    message.set_gold(gold);
    send(message, outcome);
}

void reportResearched(int researchId, int queueId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::Researched);
    message.set_scienceid(researchId);
    message.set_queueid(queueId);
    send(message, outcome);
}

}
