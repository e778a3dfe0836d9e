/*
 * Reads one type's wounded; a non-empty "finish" also sets the healing end time, which the army
 * controller holds for all types.
 */
#include "Classes/model/troops/TreatInfo.h"

#include "Classes/Ext/values.h"
#include "Classes/controller/troops/ArmyController.h"

namespace game {

TreatInfo::TreatInfo(Dictionary* data) : armyId(data->stringForKey("id")), dead(data->intForKey("dead")), heal(data->intForKey("heal")) {
    if (!data->stringForKey("finish").empty()) armies()->setTreatFinishTime(worldSeconds(data->doubleForKey("finish")));
}

}
