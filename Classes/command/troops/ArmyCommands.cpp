/*
 * Sends orders about troops and traps and turns the replies into counts, queues, resources and
 * battle reports. ArmyCommand writes the kind and the number into the request, and the handlers
 * read them back through kindId and count once the reply is there. New state is stored before the
 * events are posted.
 */
#include "Classes/command/troops/ArmyCommands.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/BattleManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/receive/troops/ArmyPushes.h"
#include "Classes/receive/troops/ResultParser.h"

namespace game {

ArmyCommand::ArmyCommand(const std::string& name, const std::string& kind, int count, bool isMax) : ErrorDialogCommand(name) {
    putParam("id", kind);
    putParam("num", count);
    // The field is sent only when the flag is set; otherwise the request has no "max" at all.
    if (isMax) putParam("max", 1);
}

std::string ArmyCommand::kindId() const { return getMsgContent()->stringForKey("id"); }

int ArmyCommand::count() const { return getMsgContent()->intForKey("num"); }

void ArmyCommand::takeQueue(Dictionary* params) {
    if (Dictionary* queue = params->dictForKey("queue")) queues()->addQueueInfo(queue);
}

void TrainSoldierCommand::handleAnswer(Dictionary* params) {
    ResultParser::parseResult(getMsgCmd(), kindId(), params);
    // Adds the requested number to the reply, because setFinishiTime on the next line gets nothing
    // but the reply. The order of these two lines matters.
    fill(params, {{"train", count()}});
    if (ArmyInfo* kind = ArmyController::findSoldiers(kindId())) kind->setFinishiTime(params);
    takeQueue(params);
    CommandBase::handleAnswer(params);
}

void TrainSoldierWithCommand::handleAnswer(Dictionary* params) {
    ResultParser::parseResult(getMsgCmd(), kindId(), params);
    takeQueue(params);
    postAll({"armyNumChange", "msg_troops_change", "msg_update_army_data"});
    CommandBase::handleAnswer(params);
}

void TrainSoldiertimeCommand::handleAnswer(Dictionary* params) {
    if (ArmyInfo* kind = ArmyController::findSoldiers(kindId())) {
        // Sets the end time to 0 before the new "free" count is taken over and the hint is shown.
        kind->setEndTime(0, true);
        armies()->setFreeWithPower(*kind, params->intForKey("free"));
        kind->showFinishedHint(kind->getBodyIcon());
    }
    // Posted even if no such kind of soldiers is found.
    postAll({"armyNumChange", "msg_update_army_data", "msg_quick_troops_harvest"});
}

// The resource amounts are at the top level of this reply, so it is passed on whole.
void ArmyCancelCommand::handleAnswer(Dictionary* params) { data()->resourceInfo.setResourceData(params); }

void fireandcomman::handleAnswer(Dictionary* params) {
    const std::string id = params->stringForKey("id");
    // The command's name decides where the count belongs: "hospital.fire" goes to the hospital,
    // "army.fire" to the soldiers and any other name to the traps. "free" is the number left, not
    // the number dismissed: 100 soldiers and a reply of 70 leave 70.
    if (getMsgCmd() == "hospital.fire")
        HospitalReceivePush::handleResponse(params);
    else if (ArmyInfo* kind = getMsgCmd() == "army.fire" ? ArmyController::findSoldiers(id) : ArmyController::findTraps(id))
        kind->free = params->intForKey("free");
    ArmyController::postTroopChange();
}

BattleReportCommand::BattleReportCommand(int battleId, int energy) : ArmyCommand("fight.test"), m_energy(energy) {
    putParam("id", battleId);
}

void BattleReportCommand::handleAnswer(Dictionary* params) {
    // A report that cannot be parsed is treated as a refusal with the client's own error code, so
    // it takes the same path as a server error, including the return of energy.
    if (!BattleManager::shared()->parseBattleReport(params)) return handleError(rowOf({{"errorCode", "client.damagedReport"}}));
    CommandBase::handleAnswer(params);
}

void BattleReportCommand::handleError(Dictionary* params) {
    BattleManager::shared()->isPending = false;
    // Gives back the energy that the command was created with: 20 left and a battle for 5 make 25.
    // This happens before the base handler runs, so it already sees the restored amount.
    data()->energy = plus(data()->energy, m_energy);
    ArmyCommand::handleError(params);
}

}
