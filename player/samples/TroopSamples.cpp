#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/request/troops.h"
#include "Classes/view/popup/city/FunBuildView.h"
#include "player/samples/SampleEntry.h"
#include "player/samples/ViewPrecondition.h"

// Starts jobs for the screens that show a running one.

namespace game {

namespace {
bool s_isAsking = false;

/// Returns a precondition that starts a job with `order` unless one is running in this type of queue.
std::function<bool()> busy(QueueType type, void (*order)(const Outcome&)) {
    return [type, order] {
        if (queues()->getMinTimeQidByType(type, "") != QueueController::none) return true;
        if (!s_isAsking) order(Outcome().raising(s_isAsking));
        return false;
    };
}

request::Training fifty(int kind, int buildingType) {
    const int key = buildings()->getMaxLvBuildByType(buildingType);
    return {key, buildingType, buildings()->getFunbuildById(key).pos, kind, 50, 0};
}

void train(const Outcome& outcome) { request::trainSoldiers(fifty(107000, FUN_BUILD_BARRACKS), request::Finish::InTime, outcome); }
void buildTraps(const Outcome& outcome) { request::buildTraps(fifty(107900, FUN_BUILD_WALL), request::Finish::InTime, outcome); }
/// Heals only ten soldiers, so that wounded ones remain for the next time.
void heal(const Outcome& outcome) { request::healWounded({{107000, 10}}, 0, request::Finish::InTime, outcome); }

const SampleEntry s_busyWall(
    "FunBuildViewBusy", [] { return FunBuildView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_WALL)); }, true);

const ViewPrecondition s_preconditions[] = {
    {"FunBuildViewBusy", busy(QUEUE_TRAPS, &buildTraps)},         {"HealthingView", busy(QUEUE_HEALING, &heal)},
    {"MakingSoldierView", busy(QUEUE_INFANTRY, &train)},          {"ProductTrapViewBusy", busy(QUEUE_TRAPS, &buildTraps)},
    {"ProductionSoldiersViewBusy", busy(QUEUE_INFANTRY, &train)},
};
}

}
