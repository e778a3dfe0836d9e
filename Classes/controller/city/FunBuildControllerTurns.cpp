/*
 * Moves building jobs on from one state to the next. The public advance() visits each building and
 * hands it to the private one, which turns an expired job into its ended state, changes the
 * records through completeUpOrCreate() or completeDestroy(), and reports what happened through the
 * caller's `show`. The records are shared through data(): buildingList holds the present levels
 * and nextLevelList the coming ones, both keyed by building id. A record must be complete before
 * `show` runs, because callbacks such as the one in advanceOnMap() read it.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/quests/DailyActiveController.h"
#include "Classes/controller/quests/GuideController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/model/city/wallDefence.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/facebook/PraiseViews.h"

// Completes construction, upgrades and demolitions whose time is up.

namespace game {

namespace {
// Only in these states is updateTime taken as the end of a job; in the others it is ignored.
bool isTimed(int state) {
    return state == BUILD_STATE_CREATE || state == BUILD_STATE_UPGRADING || state == BUILD_STATE_CREATE_ASKED ||
           state == BUILD_STATE_DESTROY;
}

/// Returns the state that follows when a job's time is up.
int after(int state) {
    // Both BUILD_STATE_CREATE and BUILD_STATE_CREATE_ASKED lead to the last case.
    return state == BUILD_STATE_UPGRADING ? BUILD_STATE_UPGRADING_END
           : state == BUILD_STATE_DESTROY ? BUILD_STATE_DESTROY_END
                                          : BUILD_STATE_CREATE_END;
}

bool isEnded(int state) {
    return state == BUILD_STATE_CREATE_END || state == BUILD_STATE_UPGRADING_END || state == BUILD_STATE_DESTROY_END;
}
}

void FunBuildController::advance(const ShowTurn& show) {
    // Go through a copy of the ids, because completing one building may change the list.
    std::vector<int> ids;
    for (const auto& [id, building] : data()->buildingList) ids.push_back(id);
    // Look each id up again, since an earlier turn may have removed it. A building that is erased
    // ends the pass; those after it get their turn at the next call.
    for (int id : ids)
        if (FunBuildInfo* building = findBuilding(id); building && !advance(id, *building, show)) break;
}

// Returns false only if the building was erased, after which `building` must not be used.
bool FunBuildController::advance(int id, FunBuildInfo& building, const ShowTurn& show) {
    // Remember this before the state changes: complete() needs to know whether the job ran out
    // just now or was already in an ended state. A job with updateTime 1000 is up as soon as the
    // world time is 1000.
    const bool isTimeUp = isTimed(building.state) && building.updateTime <= data()->getWorldTime();
    // While log-in data is expected, leave ended jobs untouched, so that a later call finds them
    // in the same state or as the new data describes them.
    if (InitDataParse::isExpected() && (isTimeUp || isEnded(building.state))) return true;
    // The switch handles the ended state in the same call. A building in BUILD_STATE_CREATE_ASKED
    // whose time is already up is thus completed without Turn::Ordered.
    if (isTimeUp) building.state = after(building.state);
    switch (building.state) {
        case BUILD_STATE_CREATE_ASKED:
            building.state = BUILD_STATE_CREATE;
            show(id, Turn::Ordered);
            return true;
        case BUILD_STATE_CREATE_END:
        case BUILD_STATE_UPGRADING_END: complete(id, building.state == BUILD_STATE_CREATE_END, isTimeUp, show); return true;
        case BUILD_STATE_DESTROY_END:
            // Without a demolition on record the building stays in the list.
            if (!completeDestroy(id)) {
                clearUpBuildingInfo(id);
                return true;
            }
            // Show the demolition while the record still exists; Turn::Gone follows after it has
            // been erased, so a callback can't look the building up then.
            show(id, Turn::Demolished);
            startFinish(id);
            break;
        case BUILD_STATE_REMOVE:
        case BUILD_STATE_CANCEL_CREATE: break;
        case BUILD_STATE_CHANGE:
        case BUILD_STATE_CHANGE2:
        case BUILD_STATE_CANCEL: building.state = BUILD_STATE_NORMAL; [[fallthrough]];
        default: show(id, Turn::Nothing); return true;
    }
    data()->buildingList.erase(id);
    show(id, Turn::Gone);
    return false;
}

// Completes the records first, so that `show` finds the new level. A job that ran out in this call
// goes to startFinish(); one that was already in an ended state has its queue finished here.
void FunBuildController::complete(int id, bool isNew, bool isTimeUp, const ShowTurn& show) {
    if (!completeUpOrCreate(id, isNew)) return;
    show(id, isNew ? Turn::Built : Turn::Raised);
    if (isTimeUp) {
        startFinish(id);
    } else {
        // A building's queue has the building's id, written as text, as its key.
        queues()->startFinishQueue(queues()->getQueueQidByKey(std::to_string(id)));
        clearUpBuildingInfo(id);
    }
}

bool FunBuildController::completeUpOrCreate(int buildingId, bool) {
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return false;
    const auto next = data()->nextLevelList.find(buildingId);
    // Without a next-level record the level can't be raised here: the building returns to normal
    // with its old values and is marked as awaiting the server. The result is still true, so
    // complete() goes on as usual.
    if (next == data()->nextLevelList.end()) {
        building->state = BUILD_STATE_NORMAL;
        building->boughtInstantly = false;
        building->awaitingServer = true;
        onCreateOrUpError();
        return true;
    }
    // Start from the next level's values and carry over what belongs to this particular building:
    // its identity, place, uncollected output, boost and bookings. Whatever is not copied here
    // takes the next level's value.
    FunBuildInfo done = next->second;
    done.itemId = buildingId;
    done.uuid = building->uuid;
    done.pos = building->pos;
    done.state = BUILD_STATE_NORMAL;
    // Keeping the store and its start time together preserves the output that has not been
    // collected yet.
    done.store = building->store;
    done.refreshTime = building->refreshTime;
    done.effectTime = building->effectTime;
    done.previousExp = building->exp;
    done.bookings = building->bookings;
    // Add only the difference, and do so before the old record is overwritten: from power 100 to
    // 150, the player gains 50. The free prayers of the well below work the same way.
    data()->playerInfo.buildingPower += done.power - building->power;
    if (done.type == FUN_BUILD_WELL) data()->sacrificeInfo.prayCountFree += done.para2 - building->para2;
    *building = done;
    clearUpBuildingInfo(buildingId);
    updateDataAboutBuild(buildingId);
    building->rememberLevel();
    if (building->type == FUN_BUILD_WALL) strengthenWall(*building);
    // Update the screens about troops: the new level may have brought more beds or room for traps, or unlocked other jobs.
    ArmyController::postTroopChange();
    postAll({"msg_refreash_build_upgrade", "msg_collect_soldier_add_power"});
    return true;
}

// Tells a new building from an upgraded one by its level, because by now its state is normal again
// in either case.
void FunBuildController::hintDone(const FunBuildInfo& building) {
    const std::string level = " " + lang(texts::levelNumber, std::to_string(building.level)) + " ";
    const std::string text = building.level == 1
                                 ? lang(texts::constructionFinished) + "\n" + lang(texts::newBuildingIsReady, lang(building.name), level)
                                 : lang(texts::upgradeFinished) + "\n" + lang(texts::upgradedBuildingIsReady, lang(building.name), level);
    CCCommonUtils::flyHint("", "", text, 2);
    playSound("ui_buildfinish");
}

// Expects the wall's new record to be in place already. Reaching the level in shieldBase also ends
// the player's protection.
void FunBuildController::strengthenWall(const FunBuildInfo& wall) {
    if (wall.level == data()->shieldBase) data()->playerInfo.protectEndTime = 0;
    data()->cityDefValue = fullWallDefence();
    data()->cityInfoTime = world()->getTime();
}

// Takes the building's power from the player and drops its next level, but leaves the building
// itself in the list for advance() to erase. Returns false, changing nothing, if the building is
// unknown or its operation is not a demolition.
bool FunBuildController::completeDestroy(int buildingId) {
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building || building->opType != BUILD_OPERATION_DESTROY) return false;
    data()->playerInfo.buildingPower -= building->power;
    if (UIComponent::exists()) hud()->onFlyCBViewShow(0, -building->power);
    data()->nextLevelList.erase(buildingId);
    post("msg_collect_soldier_add_power");
    return true;
}

// Runs after the new record has been stored, since the checks below compare the level just
// reached.
void FunBuildController::updateDataAboutBuild(int buildingId) {
    guide()->buildingUpdate(buildingId);
    const FunBuildInfo& building = getFunbuildById(buildingId);
    if (building.type == FUN_BUILD_CASTLE) {
        post("msg_funbuild_open");
        if (building.level == 3) post("msg_person_talk");
        if (UIComponent::exists()) {
            hud()->onResBarShow();
            if (building.level == 5) hud()->checkShowQuestPrc();
            if (building.level == 3) hud()->onFlygoldShow();
        }
        // The prompt is created only above castle level 5 and with the switch on; it is added only
        // if pushPop() accepts it.
        if (EvaluationView* prompt = building.level > 5 && data()->isScoreSwitch ? EvaluationView::create() : nullptr;
            prompt && popups()->pushPop(prompt)) {
            popups()->addPopupView(prompt);
            DoubleTapGuard::protectDialog();
        }
        DailyActiveController::shared()->setHasUnlockItem(true);
    }
    if (building.type == FUN_BUILD_EMBASSY && building.level == 1) data()->lastAcceptEnergyTime = now();
    // Recalculate the city's rates at once with the new level's output.
    updateAllOutPut();
}

// Only marks the job as cancelled; the next advance() acts on it. A building under construction is
// then erased, while an existing one returns to normal.
void FunBuildController::cancelBuildState(int buildingId) {
    FunBuildInfo* building = findBuilding(buildingId);
    if (!building) return;
    building->updateTime = 0;
    building->opType = 0;
    building->state = building->isBeingBuilt() ? BUILD_STATE_CANCEL_CREATE : BUILD_STATE_CANCEL;
}

}
