/*
 * Builds the requests that train, collect, dismiss and heal soldiers and that build, collect and
 * dismiss traps. Requests about wounded soldiers start from an empty message and set the operation
 * themselves; the other operations start from `cityOperation`. The local helpers fill in the
 * fields that several operations share, so that many public functions only choose a code and an
 * outcome.
 */
#include "Classes/net/request/troops.h"

#include "Classes/net/operations.h"
#include "Classes/net/request/cityOperation.h"
#include "Classes/net/request/send.h"
#include "DceSynUserData.pb.h"

namespace game::request {

namespace {
void train(int code, const Training& training, const Outcome& outcome) {
    DceBaseModify message = cityOperation(code);
    message.set_bldid(training.buildingKey);
    message.set_bldtype(training.buildingType);
    message.set_armytype(training.kind);
    message.set_count(training.count);
    message.set_pos(training.plot);
    message.set_gold(training.gold);
    // Marks a copy, because the caller's outcome is const. Ordinary training is thus not
    // repeatable but does not block the window; callers that finish at once add the blocking
    // through `onlyOnce`.
    send(message, Outcome(outcome).notRepeatable());
}

void dismiss(int code, int kind, int count, const Outcome& outcome) {
    DceBaseModify message = cityOperation(code);
    message.set_armytype(kind);
    message.set_count(count);
    send(message, onlyOnce(outcome));
}

DceBaseModify onWounded(int code, const Troops& troops) {
    DceBaseModify message;
    message.set_type(code);
    for (const auto& [kind, count] : troops) {
        // Kinds without soldiers are left out: {{7, 5}, {8, 0}} gives a single entry, for kind 7.
        // If no count is positive, the message is still returned, with an empty list.
        if (count <= 0) continue;
        ExOptArmy* wounded = message.add_optarmy();
        wounded->set_id(kind);
        wounded->set_count(count);
    }
    return message;
}
}

void trainSoldiers(const Training& training, Finish finish, const Outcome& outcome) {
    finish == Finish::AtOnce ? train(op::city::TrainAtOnce, training, onlyOnce(outcome)) : train(op::city::Train, training, outcome);
}

void buildTraps(const Training& training, Finish finish, const Outcome& outcome) {
    finish == Finish::AtOnce ? train(op::city::BuildTrapsAtOnce, training, onlyOnce(outcome))
                             : train(op::city::BuildTraps, training, outcome);
}

void collectSoldiers(int buildingKey, int buildingType, int kind, int queueId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::CollectSoldiers);
    message.set_bldid(buildingKey);
    message.set_bldtype(buildingType);
    message.set_armytype(kind);
    message.set_queueid(queueId);
    send(message, outcome);
}

void collectTraps(int kind, int queueId, const Outcome& outcome) {
    DceBaseModify message = cityOperation(op::city::CollectTraps);
    message.set_armytype(kind);
    message.set_queueid(queueId);
    send(message, outcome);
}

void dismissSoldiers(int kind, int count, const Outcome& outcome) { dismiss(op::city::DismissSoldiers, kind, count, outcome); }

void dismissTraps(int kind, int count, const Outcome& outcome) { dismiss(op::city::DismissTraps, kind, count, outcome); }

void dismissWounded(int kind, int count, const Outcome& outcome) {
    // Does not go through `dismiss`, because that helper starts from `cityOperation`.
    DceBaseModify message;
    message.set_type(op::city::DismissWounded);
    message.set_armytype(kind);
    message.set_count(count);
    send(message, onlyOnce(outcome));
}

void healWounded(const Troops& troops, int gold, Finish finish, const Outcome& outcome) {
    // Both ways of healing are guarded by `onlyOnce`, unlike training, where only finishing at
    // once blocks the window.
    DceBaseModify message = onWounded(finish == Finish::AtOnce ? op::city::HealAtOnce : op::city::Heal, troops);
    message.set_gold(gold);
    send(message, onlyOnce(outcome));
}

void collectHealed(const Troops& troops, const Outcome& outcome) { send(onWounded(op::city::CollectHealed, troops), outcome); }

void troopsAndResources(const Outcome& outcome) { send(DceSynUserData(), outcome); }

}
