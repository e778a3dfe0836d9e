/*
 * Applies notifications about an alliance's halls, mines and turrets to the client's copies of
 * marches and tiles. The three update handlers differ only in the kind of building they pass to
 * update(), which treats the player's own march first, then the tile, then the open map. A
 * cancelled area goes straight to the map view and changes no stored tile.
 */
#include "Classes/receive/world/TerritoryPushes.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/namedPush.h"
#include "Classes/scene/world/WorldMapView.h"

namespace game {

namespace {
const PushEntry s_entries[] = {
    {"push.territory.update", &TerritoryInformationPush::handleResponse},
    {"push.territory.resource.update", &TerritoryResourcePush::handleResponse},
    {"push.territory.turret.update", &TerritoryTowerPush::handleResponse},
    {"push.territory.create", &WorldAllianceAreaPush::handleResponse},
    {"push.territory.cancel", &WorldAllianceAreaCancelPush::handleResponse},
    {"push.territory.resource.create", &WolrdSuperMinePush::handleResponse},
    {"push.territory.resource.cancel", &WolrdSuperMineCancelPush::handleResponse},
    {"push.territory.turret.create", &WolrdTowerBuildPush::handleResponse},
    {"push.territory.turret.cancel", &WolrdTowerBuildCancelPush::handleResponse},
};

enum class Building { Hall, SuperMine, Turret };
// Divides times in milliseconds into seconds, and turns a speed per millisecond into one per
// second: 5000 becomes 5, and a speed of 0.002 becomes 2.
constexpr double milliseconds = 1000;

void updateWorkers(const Dictionary* params, Building building) {
    MarchInfo* march = world()->findMarch(params->stringForKey("uuid"));
    if (!march || !march->isOwn()) return;
    // The march keeps its times as they were sent, while updateWork() divides those of the tile by
    // 1000.
    if (march->sType == MarchInfo::AtTarget) {
        march->territoryStat = params->intForKey("stat");
        march->territoryStartTime = params->doubleForKey("startTime");
        march->territoryUpdateTime = params->doubleForKey("updateTime");
    } else if (building != Building::Hall) {
        // A march still on its way to a mine or turret stops here, without sound or queue entry;
        // one bound for a hall goes on to both.
        return;
    }
    playSound("world_march");
    queues()->addMarchQueueInfo(march->uuid);
}

void updateWork(TerritoryTileInfo& work, const Dictionary* params, Building building) {
    if (params->has("buildingSpd")) work.buildSpeed = params->doubleForKey("buildingSpd") * milliseconds;
    if (params->has("updateTime")) work.updateTime = params->doubleForKey("updateTime") / milliseconds;
    if (params->has("startTime")) work.startTime = params->doubleForKey("startTime") / milliseconds;
    take(params, "curDef", work.defence);
    take(params, "maxDef", work.maxDefence);
    take(params, "stat", work.state);
    if (building != Building::SuperMine) return;
    // The mine's own fields copy the converted values, so this must follow the conversions above.
    // The cast drops the fraction: a start of 1500 ms is 1.5 s and becomes 1.
    work.mineSpeed = work.buildSpeed;
    work.mineStartTime = static_cast<int>(work.startTime);
    take(params, "tq", work.totalAmount);
}

void updateOwner(AllianceAreaOwnerInfo& owner, const Dictionary* row) {
    // A hall's update without an "owner" row clears the previous owner.
    if (!row) {
        owner = {};
        return;
    }
    take(row, "uid", owner.uid);
    take(row, "name", owner.name);
    take(row, "allianceId", owner.allianceId);
    take(row, "abbr", owner.abbr);
    take(row, "team", owner.isSameTeam);
    take(row, "pic", owner.pic);
}

void update(const Dictionary* params, Building building) {
    // Comes before the tile lookup, because the march must be updated even when its tile is not
    // stored.
    updateWorkers(params, building);
    const int index = params->intForKey("pointId");
    WorldCityInfo* tile = world()->findTile(index);
    if (!tile) return;
    updateWork(tile->territory, params, building);
    // Limited to halls: with any other kind, a missing "owner" row would wipe the stored owner.
    if (building == Building::Hall) updateOwner(tile->areaOwner, params->dictForKey("owner"));
    if (WorldMapView* view = WorldMapView::instance())
        view->onRefreshAAreaBuilding(index, tile->territory.state, building == Building::SuperMine, false);
}
}

void TerritoryInformationPush::handleResponse(Dictionary* push) {
    if (paramsOf(push)) update(paramsOf(push), Building::Hall);
}

void TerritoryResourcePush::handleResponse(Dictionary* push) {
    if (paramsOf(push)) update(paramsOf(push), Building::SuperMine);
}

void TerritoryTowerPush::handleResponse(Dictionary* push) {
    if (paramsOf(push)) update(paramsOf(push), Building::Turret);
}

void WorldAllianceAreaCancelPush::handleResponse(Dictionary* push) {
    const Dictionary* params = paramsOf(push);
    if (WorldMapView* view = WorldMapView::instance(); view && params)
        view->updateAAreaInfo(params->intForKey("pointId"), params->intForKey("range"));
}

}
