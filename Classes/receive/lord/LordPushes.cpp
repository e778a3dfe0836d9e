/*
 * Connects named pushes to their handlers through static entries. The handlers for generals and
 * armies write the new values into records that the shared global data already holds, while
 * alliance research goes on to the science controller.
 */
#include "Classes/receive/lord/LordPushes.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"

namespace game {

namespace {
const PushEntry s_generals("genInfo.push", &GeneralPush::handleResponse);
const PushEntry s_armies("army.up", &GeneralUpdateDataPush::handleResponse);
const PushEntry s_tavern("tavern.push", &TavernPush::handleResponse);
const PushEntry s_allianceScience("push.al.science", &PushAllianceScience::handleResponse);

void updateKinds(const Array* rows, std::map<std::string, ArmyInfo>& kinds) {
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        Dictionary* row = CCCommonUtils::castDict(rows->objectAtIndex(i));
        // Use find, not the index operator: an unknown id would otherwise add a blank kind to the
        // map.
        const auto kind = kinds.find(row->stringForKey("id"));
        if (kind != kinds.end()) kind->second.setArmyInfo(row);
    }
}
}

void GeneralPush::handleResponse(Dictionary* push) {
    const Array* rows = paramsOrEmpty(push)->arrayForKey("general");
    for (unsigned i = 0; rows && i < rows->count(); ++i) {
        const Dictionary* row = CCCommonUtils::castDict(rows->objectAtIndex(i));
        const auto general = data()->generals.find(row->stringForKey("uuid"));
        // A general that the client does not hold is skipped, not created.
        if (general == data()->generals.end()) continue;
        take(row, "level", general->second->level);
        take(row, "exp", general->second->exp);
    }
}

void GeneralUpdateDataPush::handleResponse(Dictionary* push) {
    // Soldiers and traps have rows of the same form but separate maps. Either list may be missing:
    // a null array ends the loop at once.
    updateKinds(paramsOrEmpty(push)->arrayForKey("army"), data()->armyList);
    updateKinds(paramsOrEmpty(push)->arrayForKey("fort"), data()->fortList);
}

void PushAllianceScience::handleResponse(Dictionary* push) { research()->pushUpdateAllInfo(paramsOrEmpty(push)); }

}
