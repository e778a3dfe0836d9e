/*
 * Passes the server's answers about research to the science controller. The static entries at the
 * end tie each operation to its function. Starting and buying research first run the city answers'
 * shared handling of the reply, while a finished research goes straight to the controller.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/net/operations.h"
#include "Classes/receive/city/BaseModifyReceive.h"
#include "DseBaseModify.pb.h"

// Handles the answers about research.

namespace game {

namespace {

Dictionary* levelOf(const DseBaseModify& reply) { return rowOf({{"itemId", reply.science().id()}, {"level", reply.science().level()}}); }

void buildScienceUpgrade(const DseBaseModify& reply) {
    BaseModifyReceive::dealResultDict(reply);
    Dictionary* answer = Dictionary::create();
    // Without a queue in the reply, the controller still gets a dictionary, but an empty one.
    if (Dictionary* queue = BaseModifyReceive::queueOf(reply)) {
        fill(queue, {{"itemObj", rowOf({{"itemId", reply.science().id()}, {"updateTime", reply.science().updatetime()}})}});
        fill(answer, {{"queue", queue}});
    }
    research()->doRetResearchScience(answer);
}

void buildScienceUpgradeGold(const DseBaseModify& reply) {
    BaseModifyReceive::dealResultDict(reply);
    research()->doRetDirResearchScience(levelOf(reply));
}

void buildScienceFinish(const DseBaseModify& reply) { research()->doRetFinishScience(levelOf(reply)); }

const CityAnswerEntry s_starting({op::city::Research}, &buildScienceUpgrade);
const CityAnswerEntry s_buying({op::city::ResearchAtOnce}, &buildScienceUpgradeGold);
const CityAnswerEntry s_ending({op::city::Researched}, &buildScienceFinish);
}

}
