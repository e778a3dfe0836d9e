/*
 * Applies the server's answers about healing to the client's data. Each handler gives the answer
 * to TreatResultParser; all but the one for gold also set a healing time, and starting or
 * cancelling rewrites the counts in treatList.
 */
#include "Classes/command/troops/TreatCommands.h"

#include <utility>

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/troops/TreatInfo.h"
#include "Classes/receive/troops/ResultParser.h"

namespace game {

void TreatStartCommand::handleAnswer(Dictionary* params) {
    constexpr int millisecondsPerSecond = 1000;
    TreatResultParser::parseResult(getMsgCmd(), params);
    // "finish" is in milliseconds: 90000 becomes 90 seconds before worldSeconds converts it.
    armies()->setTreatFinishTime(worldSeconds(params->doubleForKey("finish") / millisecondsPerSecond));
    // Replaces the number in treatment with the selection and clears the selection: toHeal 30 and
    // heal 5 become heal 30 and toHeal 0.
    for (auto& [id, wounded] : data()->treatList) wounded.heal = std::exchange(wounded.toHeal, 0);
    takeQueue(params);
    postAll({"armyNumChange", "msg_troops_change", "go.to.healthing"});
}

void TreatStartUseGoldCommand::handleAnswer(Dictionary* params) { TreatResultParser::parseResult(getMsgCmd(), params); }

void TreatEndCommand::handleAnswer(Dictionary* params) {
    armies()->setTreatEndTime(0);
    TreatResultParser::parseResult(getMsgCmd(), params);
}

void TreatCancelCommand::handleAnswer(Dictionary* params) {
    for (auto& [id, wounded] : data()->treatList) wounded.heal = 0;
    armies()->setTreatFinishTime(0);
    TreatResultParser::parseResult(getMsgCmd(), params);
}

}
