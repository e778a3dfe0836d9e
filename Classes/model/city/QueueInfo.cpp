/*
 * Reads a queue from log-in data and derives `key`, which tells whether the queue is busy. A
 * running construction is also reported to the building controller.
 */
#include "Classes/model/city/QueueInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"

namespace game {

QueueInfo::QueueInfo(Dictionary* data) {
    qid = data->intForKey("qid");
    type = data->intForKey("type");
    uuid = data->stringForKey("uuid");
    endTime = data->intForKey("endTime");
    updateTime = data->intForKey("updateTime");
    startTime = data->intForKey("startTime");
    // Without the key "isHelped", nobody can help; only an explicit 0 allows it.
    canHelp = data->has("isHelped") && data->intForKey("isHelped") == 0;
    itemId = data->intForKey("itemId");
    bldType = data->intForKey("bldType");
    // Without an item there is no job, so `key` stays empty and `isFree` returns true.
    if (!itemId) return;
    if (type == QUEUE_BUILDING) {
        // For constructions the item is the building's type, and the key combines type and
        // position.
        itemId = bldType;
        key = std::to_string(FunBuildController::getBuildKey(bldType, data->intForKey("pos")));
        buildings()->pushBuildQueue(rowOf({{"itemId", bldType}, {"pos", data->intForKey("pos")}}));
    } else if (type <= QUEUE_AFFAIR || type == QUEUE_RESEARCH || type == QUEUE_AFFAIR2) {
        key = QueueController::getKey(itemId, type);
    }
}

// Marches are timed by the world map's clock.
double QueueInfo::getTime() const { return type == QUEUE_MARCH ? world()->getTime() : data()->getWorldTime(); }

}
