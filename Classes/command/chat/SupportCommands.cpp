/*
 * Builds the requests of moderator and tester commands and turns their replies into hints, a gold
 * update or a posted message. The moderator handlers show their hint first and then pass the same
 * reply on to the base class. The questionnaire's reply is only posted, so whoever listens for
 * that message does the rest.
 */
#include "Classes/command/chat/SupportCommands.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/answers.h"
#include "Classes/controller/chat/ModController.h"
#include "Classes/net/answerOf.h"

namespace game {

void MODRewardCommand::handleAnswer(Dictionary* params) {
    // The amount shown is the `salary` that the controller holds, not a figure from this reply.
    showHint(lang(texts::goldReceived, std::to_string(ModController::getInstance()->salary)));
    takeGoldAndTell(params);
    CommandBase::handleAnswer(params);
}

MODGetUserInfoCommand::MODGetUserInfoCommand(int serverId, const std::string& name) : ChatCommand("mod.search.user") {
    putParam("serverId", serverId);
    putParam("name", name);
}

void MODGetUserInfoCommand::handleAnswer(Dictionary* params) {
    flyHintById(texts::playerFound);
    CommandBase::handleAnswer(params);
}

MODSetCommand::MODSetCommand(int serverId, const std::string& uid) : ChatCommand("mod.set") {
    putParam("serverId", serverId);
    putParam("uid", uid);
}

void MODSetCommand::handleAnswer(Dictionary* params) {
    showHint(lang(texts::moderatorAppointed, params->stringForKey("remain")));
    CommandBase::handleAnswer(params);
}

void TestFeedBackCommand::handleAnswer(Dictionary* params) { post("TESTFEEDBACK_CMDBACK", params); }

void TestFeedBackCommand::handleError(Dictionary* params) { showError(params); }

TestFeedBackSaveCommand::TestFeedBackSaveCommand(const std::string& version, int index, const std::string& answer, const std::string& name,
                                                 int serverId)
    : CommandBase("suggestion.save") {
    putParam("version", version);
    putParam("index", index);
    putParam("suggestion", answer);
    putParam("name", name);
    putParam("serverId", serverId);
}

void askFor(CommandBase* command, Outcome outcome, std::function<void(Dictionary*)> answered) {
    // The lambda owns `answered`, so it doesn't depend on the parameter still existing when the
    // reply comes. If answerOf finds no dictionary, `answered` isn't called.
    outcome.granted([answered = std::move(answered)](Object* result) {
        if (Dictionary* answer = answerOf(result)) answered(answer);
    });
    // The callback must be in `outcome` before this line. Don't use `command` after it, because
    // the command is given up here.
    command->sendAndRelease(outcome);
}

}
