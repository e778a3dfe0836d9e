// Requests about buildings, their jobs, their output and the land.
#include "Classes/model/city/cityTypes.h"
#include "Classes/net/operations.h"
#include "server/JsonObject.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/city/City.h"
#include "server/city/CityOperations.h"
#include "server/lord/Research.h"
#include "server/troops/Troops.h"

namespace server {

namespace {

// Leaves the reply untouched if there is no building. The queue is added only while a job is
// running on the building, so an instant upgrade reports the building alone.
void tell(City& city, const ExBuilding* building, DseBaseModify& reply) {
    if (!building) return;
    *reply.mutable_building() = *building;
    if (const ExQueue* queue = city.queueOf(*building)) *reply.mutable_queue() = *queue;
}

// Fills in only these three fields, unlike `tell`, which copies the whole building.
void tellBoost(const ExBuilding& building, DseBaseModify& reply) {
    reply.mutable_building()->set_type(building.type());
    reply.mutable_building()->set_pos(building.pos());
    reply.mutable_building()->set_effecttime(building.effecttime());
}

int build(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    // Constructing a `City` first ends the jobs that are due, so the request is judged by the
    // city's present state.
    City city(session.player());
    const Refusal refusal =
        city.build(request.bldtype(), request.pos(), request.queueid(), {request.gold(), request.type() == op::city::BuildAtOnce});
    // Looks the building up by its plot, because `City::build` has just chosen the id.
    if (!refusal) tell(city, city.buildingAt(request.pos()), reply);
    return refusal;
}

int changeBuilding(Session& session, const DceBaseModify& request, DseBaseModify& reply) {
    City city(session.player());
    const int id = request.bldid(), queue = request.queueid();
    const auto apply = [&] {
        switch (request.type()) {
            case op::city::Upgrade: return city.upgrade(id, queue, {request.gold(), false});
            case op::city::UpgradeAtOnce: return city.upgrade(id, queue, {request.gold(), true});
            case op::city::Demolish: return city.demolish(id, queue);
            case op::city::Move: return city.move(id, request.pos());
            case op::city::Collect: return city.collect(id);
            case op::city::Boost: return city.boost(id, request.itemid(), request.gold());
            // Of the types registered below for this function, only `ReportBuilt` gets here.
            default: return city.finish(id);
        }
    };
    const Refusal refusal = apply();
    // These two answer with the bare result. After `ReportBuilt` the building may even be gone, if
    // the job was a demolition.
    if (refusal || request.type() == op::city::Move || request.type() == op::city::ReportBuilt) return refusal;
    // The pointers used below are not null: boosting and collecting are refused for an unknown
    // building and do not remove a known one.
    if (request.type() == op::city::Boost)
        tellBoost(*city.building(id), reply);
    else if (request.type() == op::city::Collect)
        *reply.mutable_building() = *city.building(id);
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
            case op::city::RentQueue: return city.rentQueue(id);
            case op::city::Cancel: return city.cancel(id);
            case op::city::SpeedUpWithGold: return city.speedUpWithGold(id, request.gold());
            // The client sends an item with `SpeedUpWithItem` if the job goes on afterwards, and with `SpeedUpForFree` if the
            // item ends the job.
            default: return request.itemid() ? city.speedUpWithItem(id, request.itemid()) : city.speedUpForFree(id);
        }
    };
    const Refusal refusal = apply();
    if (refusal) return refusal;
    // Each of the calls above is refused for an unknown queue, so after a success the queue is
    // there.
    ExQueue& queue = *city.queue(id);
    // `City::shorten` ends only the jobs of builders, so a research whose time is up still counts
    // as busy here. The third argument is true if the speed-up has used up all the remaining time.
    if (queue.type() == game::QUEUE_RESEARCH && City::isBusy(queue))
        tellSpedUpResearch(session.player(), queue, request.type() != op::city::SpeedUpWithItem, reply);
    *reply.mutable_queue() = queue;
    // Called after the queue has been copied into the reply, since it is given both of them.
    if (isOfTroops(queue) && City::isBusy(queue)) followSpeedUp(session.player(), queue, reply);
    return Granted;
}

int listBuildings(Session& session, const DceBaseModify&, DseBaseModify& reply) {
    for (const auto& [id, each] : session.player().buildings) *reply.add_bldlist() = each;
    return Granted;
}

int saveGuideStep(Session& session, const DceBaseModify& request, DseBaseModify&) {
    PlayerState& player = session.player();
    // `std::exchange` stores the new step and returns the old one, so a request that repeats the
    // current step brings no second gift.
    if (std::exchange(player.guideStep, request.guidestep()) == request.guidestep()) return Granted;
    // An amount of 0 means that the step has no gift, and then nothing is pushed.
    if (const auto gift = tables::row("guide", request.guidestep()).number("gold")) {
        player.gold += gift;
        // Sends the new total, not the size of the gift.
        session.pushNamed("push.pay", JsonObject{{"gold", player.gold}});
    }
    return Granted;
}

const CityOperations building({op::city::Build, op::city::BuildAtOnce}, build);
// A type added to this list without its own case in `changeBuilding` would be handled as a report
// that a job is finished.
const CityOperations changing({op::city::ReportBuilt, op::city::Upgrade, op::city::UpgradeAtOnce, op::city::Demolish, op::city::Move,
                               op::city::Collect, op::city::Boost},
                              changeBuilding);
const CityOperations opening({op::city::OpenLand}, openLand);
// `SpeedUpForFree` and `SpeedUpWithItem` share the default case of `changeQueue`, where the item
// id decides between them.
const CityOperations queueing({op::city::RentQueue, op::city::SpeedUpForFree, op::city::SpeedUpWithItem, op::city::SpeedUpWithGold,
                               op::city::Cancel},
                              changeQueue);
const CityOperations listing({op::city::ListBuildings}, listBuildings);
const CityOperations guiding({op::city::SaveGuideStep}, saveGuideStep);
}

}
