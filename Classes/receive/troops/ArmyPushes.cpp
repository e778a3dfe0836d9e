/*
 * Applies the named pushes about soldiers, traps, the wounded, food and the wall's defenders to
 * the controllers and the global data. The table ties each push name to its handler. Soldiers and
 * traps are both kept as `ArmyInfo`, but in separate maps, so `openKind` serves both and only
 * chooses the map and the flag.
 */
#include "Classes/receive/troops/ArmyPushes.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/PushBase.h"

namespace game {

namespace {
const PushEntry s_entries[] = {
    {"army.info", &ArmyInfoPush::handleResponse},   {"hospital.receive", &HospitalReceivePush::handleResponse},
    {"army.food", &ArmyFoodPush::handleResponse},   {"army.open", &ArmyOpenPush::handleResponse},
    {"fort.open", &FortOpenPush::handleResponse},   {"push.pcounter", &BattlePush::handleResponse},
    {"defence.push", &DefencePush::handleResponse},
};

void openKind(Dictionary* push, bool isSoldier) {
    Dictionary* params = push->dictForKey("params");
    if (!params || !params->has("id")) return;
    // The subscript adds the kind if it is new; otherwise the stored one is replaced.
    ArmyInfo& kind = (isSoldier ? data()->armyList : data()->fortList)[params->stringForKey("id")];
    kind = ArmyInfo(params);
    // Set this after the assignment above, which replaces the whole object including this flag.
    kind.isArmy = isSoldier;
}
}

void ArmyInfoPush::handleResponse(Dictionary* push) {
    for (Dictionary* kind : rowsUnder(push, "soldiers")) armies()->refreshArmyFreeNum(kind);
    // A push without "fort" ends here, with only the soldiers updated.
    if (!push || !push->has("fort")) return;
    for (Dictionary* kind : rowsUnder(push, "fort")) armies()->refreshFortFreeNum(kind);
    // The power is reset once all the trap numbers are in, and listeners are told last, so they
    // see the final state.
    armies()->resetFortPower();
    ArmyController::postTroopChange();
}

void HospitalReceivePush::handleResponse(Dictionary* push) {
    for (Dictionary* wounded : rowsUnder(push, "hospital")) armies()->refreshTreatDeadNum(wounded);
}

void ArmyFoodPush::handleResponse(Dictionary* push) {
    const Dictionary* params = push->dictForKey("params");
    // Without this check, a push that lacks the amount could overwrite the stored food.
    if (!params || !params->has("food")) return;
    data()->resourceInfo.setAmount(ResourceType::Food, params->intForKey("food"));
    post("city_resources_update");
}

void ArmyOpenPush::handleResponse(Dictionary* push) { openKind(push, true); }

void FortOpenPush::handleResponse(Dictionary* push) { openKind(push, false); }

void DefencePush::handleResponse(Dictionary* push) {
    if (Dictionary* params = push->dictForKey("params")) troops()->pushDefenceData(params);
}

}
