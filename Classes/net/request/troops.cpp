#include "Classes/net/request/troops.h"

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
    train(finish == Finish::AtOnce ? 2 : 1, training, callback);
}

void buildTraps(const Training& training, Finish finish, engine::Callback* callback) {
    train(finish == Finish::AtOnce ? 62 : 61, training, callback);
}

void collectSoldiers(int buildingKey, int buildingType, int kind, int queueId, engine::Callback* callback) {
    DceBaseModify message = cityOperation(4);
    message.set_bldid(buildingKey);
    message.set_bldtype(buildingType);
    message.set_armytype(kind);
    message.set_queueid(queueId);
    send(message, callback);
}

void collectTraps(int kind, int queueId, engine::Callback* callback) {
    DceBaseModify message = cityOperation(63);
    message.set_armytype(kind);
    message.set_queueid(queueId);
    send(message, callback);
}

void dismissSoldiers(int kind, int count) { dismiss(5, kind, count); }

void dismissTraps(int kind, int count) { dismiss(64, kind, count); }

void dismissWounded(int kind, int count) {
    DceBaseModify message;
    message.set_type(6);
    message.set_armytype(kind);
    message.set_count(count);
    send(message);
}

void healWounded(const Troops& troops, int gold, Finish finish) {
    DceBaseModify message = onWounded(finish == Finish::AtOnce ? 52 : 51, troops);
    message.set_gold(gold);
    send(message);
}

void collectHealed(const Troops& troops, engine::Callback* callback) { send(onWounded(53, troops), callback); }

void troopsAndResources(engine::Callback* callback) { send(DceSynUserData(), callback); }

}
