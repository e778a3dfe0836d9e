#include "Classes/receive/troops/ResultParser.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/receive/troops/ArmyPushes.h"

namespace game {

void ResultParser::parseResult(const std::string&, const std::string&, Dictionary* result) {
    if (!result->stringForKey("gold").empty()) data()->playerInfo.gold = result->intForKey("gold");
    data()->resourceInfo.setResourceData(result);
}

void TreatResultParser::parseResult(const std::string&, Dictionary* result) {
    if (const std::vector<Dictionary*> kinds = rowsUnder(result, "army"); !kinds.empty()) {
        // `setTreatEndTime` shows the hint about healed soldiers only after a healing that took time. After an instant one, show it here.
        if (armies()->getTotalTreat() == 0) ArmyController::showHealedHint();
        // Apply the server's numbers last, because they already include the healed soldiers.
        armies()->setTreatEndTime(0);
        for (Dictionary* kind : kinds) armies()->refreshArmyFreeNum(kind);
    }
    if (result->has("hospital")) {
        for (Dictionary* wounded : rowsUnder(result, "hospital")) armies()->refreshTreat(wounded);
        ArmyController::postTroopChange();
        post("msg_collect_soldier_add_power");
    }
    take(result, "gold", data()->playerInfo.gold);
    if (Dictionary* resources = result->dictForKey("resource")) {
        take(resources, "gold", data()->playerInfo.gold);
        data()->resourceInfo.setResourceData(resources);
    }
}

}
