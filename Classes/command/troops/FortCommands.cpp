/*
 * Applies the server's answers about traps to the client's data. Building, cancelling and
 * dismantling go through ResultParser, which receives the command name and the trap id; collecting
 * updates the trap's ArmyInfo directly and then posts the events itself.
 */
#include "Classes/command/troops/FortCommands.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/receive/troops/ResultParser.h"

namespace game {

void FortStartCommand::handleAnswer(Dictionary* params) {
    // Adds the requested number first, because the parser and takeQueue are given the same
    // dictionary afterwards.
    fill(params, {{"train", count()}});
    ResultParser::parseResult(getMsgCmd(), kindId(), params);
    takeQueue(params);
    CommandBase::handleAnswer(params);
    ArmyController::postTroopChange();
}

void FortStartUseGoldCommand::handleAnswer(Dictionary* params) {
    ResultParser::parseResult(getMsgCmd(), kindId(), params);
    takeQueue(params);
    CommandBase::handleAnswer(params);
}

void FortEndCommand::handleAnswer(Dictionary* params) {
    // If the id matches no trap, nothing is updated, but the events below are still posted.
    if (ArmyInfo* kind = ArmyController::findTraps(kindId())) {
        kind->setEndTime(0, true);
        armies()->setFreeWithPower(*kind, params->intForKey("free"));
        kind->showFinishedHint(kind->getHeadIcon());
    }
    postAll({"armyNumChange", "msg_troops_change", "msg_quick_troops_harvest"});
}

void FortCancelCommand::handleAnswer(Dictionary* params) { ResultParser::parseResult(getMsgCmd(), kindId(), params); }

void FortDismissCommand::handleAnswer(Dictionary* params) { ResultParser::parseResult(getMsgCmd(), kindId(), params); }

}
