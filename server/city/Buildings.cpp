// What clients ask about buildings, their jobs, their output and the land they stand on.
#include "server/Session.h"
#include "server/city/City.h"
#include "server/city/CityOperations.h"
#include "server/lord/Research.h"
#include "server/troops/Troops.h"

namespace server {

namespace {
enum Code {
    Build = 11,
    BuildAtOnce,
    Finish,
    Upgrade,
    UpgradeAtOnce,
    Demolish,
    Move,
    Collect = 21,
    Boost,
    OpenLand,
    RentQueue,
    SpeedUpForFree = 32,
    SpeedUpWithItem,
    SpeedUpWithGold,
    Cancel,
    ListBuildings = 81,
    SaveGuideStep
};

void tell(City& city, const ExBuilding* building, DseBaseModify& reply) {
    if (!building) return;
    *reply.mutable_building() = *building;
    if (const ExQueue* queue = city.queueOf(*building)) *reply.mutable_queue() = *queue;
}

void tellBoost(const ExBuilding& building, DseBaseModify& reply) {
    reply.mutable_building()->set_type(building.type());
    reply.mutable_building()->set_pos(building.pos());
    reply.mutable_building()->set_effecttime(building.effecttime());
}

int build(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal =
        city.build(request.bldtype(), request.pos(), request.queueid(), {request.gold(), request.type() == BuildAtOnce});
    if (!refusal) tell(city, city.buildingAt(request.pos()), reply);
    return refusal;
}

int changeBuilding(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const int id = request.bldid(), queue = request.queueid();
    const auto apply = [&] {
        switch (request.type()) {
            case Upgrade: return city.upgrade(id, queue, {request.gold(), false});
            case UpgradeAtOnce: return city.upgrade(id, queue, {request.gold(), true});
            case Demolish: return city.demolish(id, queue);
            case Move: return city.move(id, request.pos());
            case Collect: return city.collect(id);
            case Boost: return city.boost(id, request.itemid(), request.gold());
            default: return city.finish(id);
        }
    };
    const Refusal refusal = apply();
    if (refusal || request.type() == Move || request.type() == Finish) return refusal;
    if (request.type() == Boost)
        tellBoost(*city.building(id), reply);
    else
        tell(city, city.building(id), reply);
    return Granted;
}

int openLand(Session& session, const DceBaseModify& request, DseBaseModify&) {
    return City(session.player()).openLand(request.posid(), request.gold());
}

int changeQueue(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const int id = request.queueid();
    const auto apply = [&] {
        switch (request.type()) {
            case RentQueue: return city.rentQueue(id);
            case Cancel: return city.cancel(id);
            case SpeedUpWithGold: return city.speedUpWithGold(id, request.gold());
            // An item that ends the job travels as a free speed-up.
            default: return request.itemid() ? city.speedUpWithItem(id, request.itemid()) : city.speedUpForFree(id);
        }
    };
    const Refusal refusal = apply();
    if (refusal) return refusal;
    ExQueue& queue = *city.queue(id);
    if (queue.type() == researchQueue && City::isBusy(queue))
        tellSpedUpResearch(session.player(), queue, request.type() != SpeedUpWithItem, reply);
    *reply.mutable_queue() = queue;
    if (isOfTroops(queue) && City::isBusy(queue)) followSpeedUp(session.player(), queue, reply);
    return Granted;
}

int listBuildings(Session& session, const DceBaseModify&, DseBaseModify& reply) {
    for (const auto& [id, each] : session.player().buildings) *reply.add_bldlist() = each;
    return Granted;
}

int saveGuideStep(Session& session, const DceBaseModify& request, DseBaseModify&) {
    session.player().guideStep = request.guidestep();
    return Granted;
}

const CityOperations building({Build, BuildAtOnce}, build);
const CityOperations changing({Finish, Upgrade, UpgradeAtOnce, Demolish, Move, Collect, Boost}, changeBuilding);
const CityOperations opening({OpenLand}, openLand);
const CityOperations queueing({RentQueue, SpeedUpForFree, SpeedUpWithItem, SpeedUpWithGold, Cancel}, changeQueue);
const CityOperations listing({ListBuildings}, listBuildings);
const CityOperations guiding({SaveGuideStep}, saveGuideStep);
}

}
