#include "Classes/net/request/troops.h"

#include "Classes/net/operations.h"
#include "Classes/net/request/cityOperation.h"
#include "Classes/net/request/send.h"
#include "DceSynUserData.pb.h"

namespace game::request {

namespace {
void train(int code, const Training& training, engine::Callback* callback) {
    DceBaseModify message = cityOperation(code);
    message.set_bldid(training.buildingKey);
    message.set_bldtype(training.buildingType);
    message.set_armytype(training.kind);
    message.set_count(training.count);
    message.set_pos(training.plot);
    message.set_gold(training.gold);
    send(message, callback);
}

void dismiss(int code, int kind, int count) {
    DceBaseModify message = cityOperation(code);
    message.set_armytype(kind);
    message.set_count(count);
    send(message);
}

DceBaseModify onWounded(int code, const Troops& troops) {
    DceBaseModify message;
    message.set_type(code);
    for (const auto& [kind, count] : troops) {
        if (count <= 0) continue;
        ExOptArmy* wounded = message.add_optarmy();
        wounded->set_id(kind);
        wounded->set_count(count);
    }
    return message;
}
}

void trainSoldiers(const Training& training, Finish finish, engine::Callback* callback) {
    train(finish == Finish::AtOnce ? op::city::TrainAtOnce : op::city::Train, training, callback);
}

void buildTraps(const Training& training, Finish finish, engine::Callback* callback) {
    train(finish == Finish::AtOnce ? op::city::BuildTrapsAtOnce : op::city::BuildTraps, training, callback);
}

void collectSoldiers(int buildingKey, int buildingType, int kind, int queueId, engine::Callback* callback) {
    DceBaseModify message = cityOperation(op::city::CollectSoldiers);
    message.set_bldid(buildingKey);
    message.set_bldtype(buildingType);
    message.set_armytype(kind);
    message.set_queueid(queueId);
    send(message, callback);
}

void collectTraps(int kind, int queueId, engine::Callback* callback) {
    DceBaseModify message = cityOperation(op::city::CollectTraps);
    message.set_armytype(kind);
    message.set_queueid(queueId);
    send(message, callback);
}

void dismissSoldiers(int kind, int count) { dismiss(op::city::DismissSoldiers, kind, count); }

void dismissTraps(int kind, int count) { dismiss(op::city::DismissTraps, kind, count); }

void dismissWounded(int kind, int count) {
    DceBaseModify message;
    message.set_type(op::city::DismissWounded);
    message.set_armytype(kind);
    message.set_count(count);
    send(message);
}

void healWounded(const Troops& troops, int gold, Finish finish) {
    DceBaseModify message = onWounded(finish == Finish::AtOnce ? op::city::HealAtOnce : op::city::Heal, troops);
    message.set_gold(gold);
    send(message);
}

void collectHealed(const Troops& troops, engine::Callback* callback) { send(onWounded(op::city::CollectHealed, troops), callback); }

void troopsAndResources(engine::Callback* callback) { send(DceSynUserData(), callback); }

}
