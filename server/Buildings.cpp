// What clients ask about buildings, their jobs, their output and the land they stand on.
#include "server/City.h"
#include "server/CityOperations.h"
#include "server/Session.h"

namespace server {

namespace {
// The codes arrive in the request's `type`. Names without a number count on from the one before:
// BuildAtOnce is 12, OpenLand 23 and SpeedUpForFree 32. Inserting a name within a run shifts the
// codes after it.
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
    AskForHelp = 31,
    SpeedUpForFree,
    SpeedUpWithItem,
    SpeedUpWithGold,
    Cancel,
    ListBuildings = 81,
    SaveGuideStep
};

// Puts the building and, if it has a job, the queue into the reply. Handlers call this after the
// operation, so the client gets the new state. A null building leaves the reply empty.
void tell(City& city, const ExBuilding* building, DseBaseModify& reply) {
    if (!building) return;
    *reply.mutable_building() = *building;
    if (const ExQueue* queue = city.queueOf(*building)) *reply.mutable_queue() = *queue;
}

int build(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal =
        city.build(request.bldtype(), request.pos(), request.queueid(), {request.gold(), request.type() == BuildAtOnce});
    // The request names no id for a new building, so it is found by its position.
    if (!refusal) tell(city, city.buildingAt(request.pos()), reply);
    return refusal;
}

// Serves both upgrade codes; the flag passed along with the gold tells them apart.
int upgrade(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal = city.upgrade(request.bldid(), request.queueid(), {request.gold(), request.type() == UpgradeAtOnce});
    if (!refusal) tell(city, city.building(request.bldid()), reply);
    return refusal;
}

int demolish(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal = city.demolish(request.bldid(), request.queueid());
    if (!refusal) tell(city, city.building(request.bldid()), reply);
    return refusal;
}

int finish(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal = city.finish(request.bldid());
    if (!refusal) tell(city, city.building(request.bldid()), reply);
    return refusal;
}

int move(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal = city.move(request.bldid(), request.pos());
    if (!refusal) tell(city, city.building(request.bldid()), reply);
    return refusal;
}

int collect(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal = city.collect(request.bldid());
    if (!refusal) tell(city, city.building(request.bldid()), reply);
    return refusal;
}

int boost(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const Refusal refusal = city.boost(request.bldid(), request.itemid(), request.gold());
    if (!refusal) tell(city, city.building(request.bldid()), reply);
    return refusal;
}

// Answers with the result code alone. The land is addressed by `posid`, not by the `pos` that
// build and move use.
int openLand(Session& session, const DceBaseModify& request, DseBaseModify&) {
    return City(session.player()).openLand(request.posid(), request.gold());
}

// Handles the five codes that act on a queue instead of a building. The speed-ups that are free or
// use an item both reach the default case, where `itemid` decides: 0 means free.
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
    // The queue is read after the change. It must still be found after each success, even after
    // Cancel, because the pointer is dereferenced.
    if (!refusal) *reply.mutable_queue() = *city.queue(id);
    return refusal;
}

// Accepts the request, changes nothing and leaves the reply empty.
int askForHelp(Session&, const DceBaseModify&, DseBaseModify&) { return Granted; }

// Lists the buildings only; their queues are not part of this reply.
int listBuildings(Session& session, const DceBaseModify&, DseBaseModify& reply) {
    for (const auto& [id, each] : session.player().buildings) *reply.add_bldlist() = each;
    return Granted;
}

int saveGuideStep(Session& session, const DceBaseModify& request, DseBaseModify&) {
    session.player().guideStep = request.guidestep();
    return Granted;
}

// Constructing these objects registers the handlers. A new code in the enum needs an entry here,
// too, and a handler that serves several codes must read `type` where they differ.
const CityOperations building({Build, BuildAtOnce}, build), upgrading({Upgrade, UpgradeAtOnce}, upgrade), demolishing({Demolish}, demolish),
    finishing({Finish}, finish), moving({Move}, move), collecting({Collect}, collect), boosting({Boost}, boost),
    opening({OpenLand}, openLand), queueing({RentQueue, SpeedUpForFree, SpeedUpWithItem, SpeedUpWithGold, Cancel}, changeQueue),
    asking({AskForHelp}, askForHelp), listing({ListBuildings}, listBuildings), guiding({SaveGuideStep}, saveGuideStep);
}

}
