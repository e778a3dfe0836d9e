/*
 * Applies the server's answers about training soldiers, building traps and healing the wounded.
 * `s_answers` ties each city operation to its handler. A typical handler passes the general part
 * of the answer to `dealResultDict`, updates the kind of unit, adds the queue and posts messages
 * for the views. Finished healing goes through `TreatResultParser` instead, together with the name
 * of a command. The two functions at the end are outside the unnamed namespace, so other files can
 * use them too.
 */
#include "Classes/receive/troops/BaseModifyTroops.h"

#include <algorithm>
#include <optional>

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/net/operations.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/city/BaseModifyReceive.h"
#include "Classes/receive/troops/ResultParser.h"
#include "DseBaseModify.pb.h"

namespace game {

namespace {

using Reply = DseBaseModify;

// The kinds are looked up by the id as text. The result may be null, so the callers check it.
ArmyInfo* soldiersOf(const Reply& reply) { return ArmyController::findSoldiers(std::to_string(reply.armytype())); }
ArmyInfo* trapsOf(const Reply& reply) { return ArmyController::findTraps(std::to_string(reply.armytype())); }
// The new number is in `army` for soldiers and in `wall` for traps. An empty optional means that
// the answer has no number, which is different from 0 units left.
std::optional<int> soldiersLeft(const Reply& reply) { return reply.has_army() ? std::optional(reply.army().free()) : std::nullopt; }
std::optional<int> trapsLeft(const Reply& reply) { return reply.has_wall() ? std::optional(reply.wall().count()) : std::nullopt; }

// Adds the answer's queue, if it has one. The caller passes `kind` because its field differs: the
// army's id for soldiers, the queue's item id for traps in a normal batch, and `armytype` for
// traps built at once.
void takeQueue(const Reply& reply, int kind) {
    Dictionary* queue = BaseModifyReceive::queueOf(reply);
    if (!queue) return;
    fill(queue, {{"itemObj", rowOf({{"itemId", kind}, {"pos", reply.queue().bldpos()}})}});
    queues()->addQueueInfo(queue);
}

/// Stores the new batch in training. The answer has it in the field `army`, for traps too.
void startBatch(ArmyInfo* kind, const Reply& reply) {
    if (kind) kind->setFinishiTime(rowOf({{"train", reply.army().train()}, {"finish", reply.army().updatetime()}}));
}

/// Ends the batch. If the answer does not contain the new number of units, `free` is empty and the number is calculated.
void endBatch(ArmyInfo& kind, std::optional<int> free, const std::string& picture) {
    // With 100 free and 20 in training, the calculated number is 120. It needs `kind.train`, so it
    // comes before the batch is ended.
    armies()->setFreeWithPower(kind, free.value_or(plus(kind.free, kind.train)));
    kind.setEndTime(0, true);
    kind.showFinishedHint(picture);
}

// Answers about soldiers

void buildCreateSolderNormal(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply);
    startBatch(soldiersOf(reply), reply);
    takeQueue(reply, reply.army().id());
    post("msg_soldier_normal_creat");
}

// The units are ready at once, so unlike in normal training no batch is started.
void buildCreateSolderGold(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply);
    takeQueue(reply, reply.army().id());
    postAll({"msg_soldier_goldcreat", "armyNumChange", "msg_troops_change", "msg_update_army_data"});
}

void buildCollectSoldier(const Reply& reply) {
    if (ArmyInfo* kind = soldiersOf(reply)) endBatch(*kind, soldiersLeft(reply), kind->getBodyIcon());
    postAll({"armyNumChange", "msg_update_army_data", "msg_troops_change", "msg_quick_troops_harvest", "msg_collect_soldier_add_power"});
}

void buildFireSolder(const Reply& reply) {
    // There is no calculated fallback as in `endBatch`: without `army` in the answer the number
    // stays as it is. The messages are posted all the same.
    if (ArmyInfo* kind = soldiersOf(reply); kind && reply.has_army()) armies()->setFreeWithPower(*kind, reply.army().free());
    postAll({"msg_collect_soldier_add_power", "armyNumChange", "msg_troops_change"});
}

// Answers about traps

void buildCreateTrapNormal(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply);
    startBatch(trapsOf(reply), reply);
    takeQueue(reply, reply.queue().itemid());
    postAll({"armyNumChange", "msg_troops_change", "msg_soldier_normal_creat"});
}

void buildCreateTrapGold(const Reply& reply) {
    BaseModifyReceive::dealResultDict(reply);
    takeQueue(reply, reply.armytype());
    post("msg_soldier_goldcreat");
}

void buildCollectTrap(const Reply& reply) {
    if (ArmyInfo* kind = trapsOf(reply)) endBatch(*kind, trapsLeft(reply), kind->getHeadIcon());
    BaseModifyReceive::dealResultDict(reply);
    postAll({"armyNumChange", "msg_troops_change", "msg_quick_troops_harvest", "msg_collect_soldier_add_power"});
}

void buildFireTrap(const Reply& reply) {
    if (ArmyInfo* kind = trapsOf(reply); kind && reply.has_wall()) armies()->setFreeWithPower(*kind, reply.wall().count());
    postAll({"armyNumChange", "msg_troops_change", "msg_collect_soldier_add_power"});
}

// Answers about the wounded

void buildFireHospitalSoldier(const Reply& reply) {
    // The wounded are looked up by the army's id here, not by `armytype`, and the server's number
    // replaces the stored one.
    if (TreatInfo* wounded = ArmyController::findWounded(std::to_string(reply.army().id()))) wounded->dead = reply.army().hurt();
    ArmyController::postTroopChange();
}

void takeHealed(const std::string& command, const Reply& reply) {
    Dictionary* result = Dictionary::create();
    treatCreateArmyAndHospitalData(reply, result);
    TreatResultParser::parseResult(command, result);
}

/// Updates the queue of the hospital. `end` is the end time of the healing. The answer has this time in the wrong field: the one for the
/// end of a queue's rent.
void takeHealingQueue(const Reply& reply, int end) {
    Dictionary* queue = BaseModifyReceive::queueOf(reply);
    if (!queue) return;
    // Move the time to "updateTime" and clear "endTime", so that the end of healing is not taken
    // for the end of a rent.
    fill(queue,
         {{"updateTime", end}, {"endTime", 0}, {"itemObj", rowOf({{"itemId", reply.queue().itemid()}, {"type", reply.queue().type()}})}});
    queues()->addQueueInfo(queue);
}

/// Handles the start of healing. No soldier is healed yet, so TreatResultParser must not handle this answer.
void buildingCureNormal(const Reply& reply) {
    // `endtm` wins if it is set. With `endtm` 0 and `updatetm` 900, the healing ends at 900.
    const int end = reply.queue().endtm() ? reply.queue().endtm() : reply.queue().updatetm();
    // Without a queue id there is no running healing to set a time for.
    if (reply.queue().id()) armies()->setTreatFinishTime(end);
    BaseModifyReceive::dealResultDict(reply);
    for (const ExArmy& kind : reply.curearmy()) {
        TreatInfo* wounded = ArmyController::findWounded(std::to_string(kind.id()));
        if (!wounded) continue;
        wounded->heal = kind.cure();
        // The server's `hurt` may or may not include the soldiers that are being healed, so take the smaller number.
        wounded->dead = std::max(0, std::min(kind.hurt(), wounded->dead - kind.cure()));
    }
    takeHealingQueue(reply, end);
    postAll({"armyNumChange", "msg_troops_change", "go.to.healthing"});
}

// The soldiers are healed at once, so unlike `buildingCureNormal` this passes the answer to
// `TreatResultParser`.
void buildingCureGold(const Reply& reply) {
    takeHealed("hospital.cd", reply);
    BaseModifyReceive::dealResultDict(reply);
}

void buildingCureComplete(const Reply& reply) {
    // An empty list gives the parser no rows to work on, so the end time is cleared here.
    if (reply.curearmy().empty()) armies()->setTreatEndTime(0);
    takeHealed("hospital.cure.done", reply);
    BaseModifyReceive::dealResultDict(reply);
}

// An operation reaches its handler through its entry here, so a new operation on troops needs its
// own line.
const CityAnswerEntry s_answers[] = {
    {{op::city::Train}, &buildCreateSolderNormal},
    {{op::city::TrainAtOnce}, &buildCreateSolderGold},
    {{op::city::CollectSoldiers}, &buildCollectSoldier},
    {{op::city::DismissSoldiers}, &buildFireSolder},
    {{op::city::DismissWounded}, &buildFireHospitalSoldier},
    {{op::city::Heal}, &buildingCureNormal},
    {{op::city::HealAtOnce}, &buildingCureGold},
    {{op::city::CollectHealed}, &buildingCureComplete},
    {{op::city::BuildTraps}, &buildCreateTrapNormal},
    {{op::city::BuildTrapsAtOnce}, &buildCreateTrapGold},
    {{op::city::CollectTraps}, &buildCollectTrap},
    {{op::city::DismissTraps}, &buildFireTrap},
};
}

// Reads the same `curearmy` rows twice: once for the soldiers and once for the wounded.
void treatCreateArmyAndHospitalData(const DseBaseModify& reply, Dictionary* result) {
    fill(result, {{"army", listOf(reply.curearmy(), &ReceiveUtil::parseArmyInfo)},
                  {"hospital", listOf(reply.curearmy(), &ReceiveUtil::parseWounded)}});
}

// Handles healing that was speeded up. It has ended if the answer lists kinds and none of them
// still has soldiers in healing: cures of 0 and 0 mean the end, 0 and 5 do not.
void takeSpeededHealing(const DseBaseModify& reply) {
    const auto isBeingHealed = [](const ExArmy& kind) { return kind.cure() > 0; };
    // The check for an empty list is needed because `none_of` returns true for an empty range,
    // which would look like the end.
    const bool hasEnded = !reply.curearmy().empty() && std::none_of(reply.curearmy().begin(), reply.curearmy().end(), isBeingHealed);
    if (reply.queue().type() == QUEUE_HEALING && hasEnded) takeHealed("hospital.cancel", reply);
}

}
