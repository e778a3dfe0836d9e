/*
 * Builds the requests about the city's buildings, land, queues, wishes and tutorial progress, and
 * sends them. A request starts either from `cityOperation`, which sets the common numbers to 0, or
 * from `sparse`, which sets only the operation code. After its own fields are filled in, it goes
 * to the `send` overload for `DceBaseModify`. That overload looks at the price and the code, and
 * passes paying requests to `sendPaying`, so that `hasPaidGold` can recognise them later.
 */
#include "Classes/net/request/city.h"

#include <algorithm>

#include "Classes/engine.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/cityOperation.h"
#include "Classes/net/request/paidGold.h"
#include "Classes/net/request/send.h"

namespace game::request {

namespace {
// For operations that are sent without the common zeros of `cityOperation`. The other fields stay
// unset.
DceBaseModify sparse(int code) {
    DceBaseModify message;
    message.set_type(code);
    return message;
}

DceBaseModify onBuilding(int code, const std::string& buildingId) {
    DceBaseModify message = sparse(code);
    message.set_bldid(text::toInt(buildingId));
    return message;
}

// The three public speed-up functions share this. They differ in the code and the price: the free
// and the item variant pass 0, so `send` does not record them as paying. `itemcount` is 1 in all
// three.
void speedUp(int code, int queueId, int gold, const std::string& itemId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(code);
    message.set_queueid(queueId);
    message.set_gold(gold);
    message.set_itemid(text::toInt(itemId));
    message.set_itemcount(1);
    send(message, outcome);
}
}

// Callers overwrite only the fields they use, and the rest stay 0. Fields that are not listed
// here, such as `posid` and `restype`, remain unset.
DceBaseModify cityOperation(int code) {
    DceBaseModify message;
    message.set_type(code);
    message.set_bldid(0);
    message.set_bldtype(0);
    message.set_armytype(0);
    message.set_count(0);
    message.set_pos(0);
    message.set_gold(0);
    message.set_itemid(0);
    message.set_itemcount(0);
    message.set_scienceid(0);
    message.set_queueid(0);
    return message;
}

// Overload resolution prefers this function for a `DceBaseModify`, so callers get the price check
// without asking for it. A price of 50 leads to `sendPaying`, a price of 0 to the general `send`.
void send(const DceBaseModify& message, const Outcome& outcome) {
    // The base class reference selects the general `send`. With `message` itself, the call below
    // would pick this overload again and never end.
    const google::protobuf::Message& any = message;
    // Renting a queue also costs gold, although the request contains no price.
    if (message.gold() > 0 || message.type() == op::city::RentQueue)
        sendPaying(any, outcome);
    else
        send(any, outcome);
}

// No building id is passed, so `bldid` stays 0. The type and the plot describe the new building.
void placeBuilding(int buildingType, int plot, int gold, int queueId, Finish finish, const Outcome& outcome) {
    DceBaseModify message = cityOperation(finish == Finish::AtOnce ? op::city::BuildAtOnce : op::city::Build);
    message.set_bldtype(buildingType);
    message.set_pos(plot);
    message.set_gold(gold);
    message.set_queueid(queueId);
    // `notRepeatable` is called on a copy, because `outcome` is const and belongs to the caller.
    send(message, Outcome(outcome).notRepeatable());
}

// `finish` only selects the code. The price is not calculated here, so the caller must pass one
// that fits `finish`.
void upgradeBuilding(const std::string& buildingId, int plot, int gold, int queueId, Finish finish, const Outcome& outcome) {
    DceBaseModify message = cityOperation(finish == Finish::AtOnce ? op::city::UpgradeAtOnce : op::city::Upgrade);
    message.set_bldid(text::toInt(buildingId));
    message.set_pos(plot);
    message.set_gold(gold);
    message.set_queueid(queueId);
    send(message, Outcome(outcome).notRepeatable());
}

// `buildingKey` goes into `bldtype`, where `placeBuilding` puts the type.
void reportBuilt(const std::string& buildingId, int buildingKey, int plot, int queueId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::ReportBuilt);
    message.set_bldid(text::toInt(buildingId));
    message.set_bldtype(buildingKey);
    message.set_pos(plot);
    message.set_queueid(queueId);
    send(message, outcome);
}

void demolishBuilding(const std::string& buildingId, int plot, int queueId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::Demolish);
    message.set_bldid(text::toInt(buildingId));
    message.set_pos(plot);
    message.set_queueid(queueId);
    send(message, Outcome(outcome).notRepeatable());
}

// The item and the price are sent together. A price above 0 makes `send` record the move as paid
// with gold.
void moveBuilding(const std::string& buildingId, int newPlot, int itemId, int gold, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::Move);
    message.set_bldid(text::toInt(buildingId));
    message.set_pos(newPlot);
    message.set_gold(gold);
    message.set_itemid(itemId);
    message.set_itemcount(1);
    send(message, onlyOnce(outcome));
}

void allBuildings(const Outcome& outcome) { send(sparse(op::city::ListBuildings), outcome); }

void collectOutput(const std::string& buildingId, const Outcome& outcome) { send(onBuilding(op::city::Collect, buildingId), outcome); }

// Uses the same code as `boostOutputWithItem`. Only the filled fields differ: the price here, the
// item and its count there.
void boostOutputForGold(const std::string& buildingId, int gold, const Outcome& outcome) {
    DceBaseModify message = onBuilding(op::city::Boost, buildingId);
    message.set_gold(gold);
    send(message, onlyOnce(outcome));
}

void boostOutputWithItem(const std::string& buildingId, int itemId, const Outcome& outcome) {
    DceBaseModify message = onBuilding(op::city::Boost, buildingId);
    message.set_itemid(itemId);
    message.set_itemcount(1);
    send(message, onlyOnce(outcome));
}

void unlockTile(int tileId, int gold, const Outcome& outcome) {
    DceBaseModify message = sparse(op::city::OpenLand);
    message.set_posid(tileId);
    // A negative price such as -5 becomes 0, so the request is not recorded as paying.
    message.set_gold(std::max(gold, 0));
    send(message, onlyOnce(outcome));
}

void rentQueue(int queueId, const Outcome& outcome) {
    DceBaseModify message = sparse(op::city::RentQueue);
    message.set_queueid(queueId);
    send(message, onlyOnce(outcome));
}

void cancelQueue(int queueId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::Cancel);
    message.set_queueid(queueId);
    send(message, onlyOnce(outcome));
}

void speedUpForFree(int queueId, const std::string& itemId, const Outcome& outcome) {
    speedUp(op::city::SpeedUpForFree, queueId, 0, itemId, onlyOnce(outcome));
}

void speedUpWithItem(int queueId, const std::string& itemId, const Outcome& outcome) {
    speedUp(op::city::SpeedUpWithItem, queueId, 0, itemId, onlyOnce(outcome));
}

void speedUpForGold(int queueId, int gold, const std::string& itemId, const Outcome& outcome) {
    speedUp(op::city::SpeedUpWithGold, queueId, gold, itemId, onlyOnce(outcome));
}

// The queue's numbers also fill the building fields: for queue 7 of type 2, `bldid` and `queueid`
// are both 7, and `bldtype` is 2.
void askAllianceForHelp(int queueId, int queueType, int itemId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::AskForHelp);
    message.set_bldid(queueId);
    message.set_bldtype(queueType);
    message.set_itemid(itemId);
    message.set_queueid(queueId);
    send(message, outcome);
}

void wishes(const Outcome& outcome) { send(sparse(op::city::ListWishes), outcome); }

void makeWish(int resource, int amount, int gold, const Outcome& outcome) {
    DceBaseModify message = sparse(op::city::Wish);
    message.set_restype(resource);
    message.set_num(amount);
    message.set_gold(gold);
    send(message, onlyOnce(outcome));
}

void saveGuideStep(int step, const Outcome& outcome) {
    DceBaseModify message = sparse(op::city::SaveGuideStep);
    message.set_guidestep(step);
    send(message, outcome);
}

}
