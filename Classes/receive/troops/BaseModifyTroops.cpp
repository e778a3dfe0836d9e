#include <cmath>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/receive/city/BaseModifyReceive.h"
#include "DseBaseModify.pb.h"

// Soldiers, traps and the wounded.

namespace game {

namespace {
enum Operation {
    Train = 1,
    TrainAtOnce,
    CollectSoldiers = 4,
    DismissSoldiers,
    DismissWounded,
    Heal = 51,
    HealAtOnce,
    CollectHealed,
    BuildTraps = 61,
    BuildTrapsAtOnce,
    CollectTraps,
    DismissTraps
};

using Reply = DseBaseModify;

template <class Table>
auto* find(Table& table, int id) {
    const auto found = table.find(std::to_string(id));
    return found == table.end() ? nullptr : &found->second;
}

void takeQueue(const Reply& reply, int kind) {
    Dictionary* queue = BaseModifyReceive::queueOf(reply);
    if (!queue) return;
    fill(queue, {{"itemObj", rowOf({{"itemId", kind}, {"pos", reply.queue().bldpos()}})}});
    QueueController::getInstance()->addQueueInfo(queue);
}

void startBatch(ArmyInfo* kind, int count, int end) {
    if (kind) kind->setFinishiTime(rowOf({{"train", count}, {"finish", end}}));
}

/// The power of soldiers, or of traps, follows their number.
void setFree(ArmyInfo* kind, int free, double& power) {
    if (!kind) return;
    power += std::trunc((free - kind->free) * kind->power);
    kind->free = free;
}

void tellReady(const ArmyInfo* kind, const std::string& icon, const char* title, const char* text) {
    if (kind) CCCommonUtils::flyHint(icon, lang(title), lang(text, kind->getName()));
}

// Soldiers

void buildCreateSolderNormal(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply);
    startBatch(find(data()->armyList, reply.armytype()), reply.army().train(), reply.army().updatetime());
    takeQueue(reply, reply.army().id());
    postAll({"msg_soldier_normal_creat"});
}

void buildCreateSolderGold(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply, true);
    takeQueue(reply, reply.army().id());
    postAll({"msg_soldier_goldcreat", "armyNumChange", "msg_troops_change", "msg_update_army_data"});
}

void buildCollectSoldier(const Reply& reply) {
    ArmyInfo* kind = find(data()->armyList, reply.army().id());
    setFree(kind, reply.army().free(), data()->playerInfo.armyPower);
    if (kind) {
        kind->finishTime = 0;
        tellReady(kind, kind->getBodyIcon(), "220242", "220243");
    }
    postAll({"armyNumChange", "msg_update_army_data", "msg_troops_change", "msg_quick_troops_harvest", "msg_collect_soldier_add_power"});
}

void buildFireSolder(const Reply& reply) {
    setFree(find(data()->armyList, reply.army().id()), reply.army().free(), data()->playerInfo.armyPower);
    postAll({"msg_collect_soldier_add_power", "armyNumChange", "msg_troops_change"});
}

// Traps

void buildCreateTrapNormal(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply);
    startBatch(find(data()->fortList, reply.armytype()), reply.wall().build(), reply.wall().updatetime());
    takeQueue(reply, reply.queue().itemid());
    postAll({"armyNumChange", "msg_troops_change", "msg_soldier_normal_creat"});
}

void buildCreateTrapGold(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply, true);
    takeQueue(reply, reply.armytype());
    postAll({"msg_soldier_goldcreat"});
}

void buildCollectTrap(const Reply& reply) {
    ArmyInfo* kind = find(data()->fortList, reply.armytype());
    setFree(kind, reply.wall().count(), data()->playerInfo.fortPower);
    if (kind) {
        kind->finishTime = 0;
        tellReady(kind, kind->getHeadIcon(), "220244", "220245");
    }
    BaseModifyReceive::dealResultDict(reply);
    postAll({"armyNumChange", "msg_troops_change", "msg_quick_troops_harvest", "msg_collect_soldier_add_power"});
}

void buildFireTrap(const Reply& reply) {
    setFree(find(data()->fortList, reply.armytype()), reply.wall().count(), data()->playerInfo.fortPower);
    postAll({"armyNumChange", "msg_troops_change", "msg_collect_soldier_add_power"});
}

// The wounded

void buildFireHospitalSoldier(const Reply& reply) {
    if (TreatInfo* wounded = find(data()->treatList, reply.army().id())) wounded->dead = reply.army().hurt();
    postAll({"armyNumChange", "msg_troops_change"});
}

/// Who still waits, who is being healed, and who is well again.
void takeHospital(const Reply& reply) {
    for (const ExArmy& army : reply.curearmy()) {
        setFree(find(data()->armyList, army.id()), army.free(), data()->playerInfo.armyPower);
        if (TreatInfo* wounded = find(data()->treatList, army.id())) {
            wounded->dead = army.hurt();
            wounded->heal = army.cure();
        }
    }
    postAll({"armyNumChange", "msg_troops_change", "go.to.healthing", "msg_collect_soldier_add_power"});
}

void buildingCureNormal(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply);
    if (reply.queue().id()) ArmyController::getInstance()->setTreatFinishTime(reply.queue().updatetm());
    takeQueue(reply, reply.queue().itemid());
    takeHospital(reply);
}

void buildingCureComplete(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply, reply.type() == HealAtOnce);
    ArmyController::getInstance()->setTreatFinishTime(0);
    takeHospital(reply);
    CCCommonUtils::flyHint("hospital_icon.png", lang("220246"), lang("220247"));
}

const EnterCityAnswer s_answers[] = {
    {{Train}, &buildCreateSolderNormal},
    {{TrainAtOnce}, &buildCreateSolderGold},
    {{CollectSoldiers}, &buildCollectSoldier},
    {{DismissSoldiers}, &buildFireSolder},
    {{DismissWounded}, &buildFireHospitalSoldier},
    {{Heal}, &buildingCureNormal},
    {{HealAtOnce, CollectHealed}, &buildingCureComplete},
    {{BuildTraps}, &buildCreateTrapNormal},
    {{BuildTrapsAtOnce}, &buildCreateTrapGold},
    {{CollectTraps}, &buildCollectTrap},
    {{DismissTraps}, &buildFireTrap},
};
}

}
