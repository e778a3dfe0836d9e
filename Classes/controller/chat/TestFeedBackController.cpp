/*
 * Holds one questionnaire in memory and exchanges it with the server. `initFeedBack` sends the
 * request, and `takeQuestions` turns the notice with the questions into one dictionary per
 * question. `fixFlag` in that dictionary marks an answer that still has to be sent: `takeAnswer`
 * sets it, and `sendCmd` clears it and sends the answer. Until the first call of `shared`, no
 * object observes the notices.
 */
#include "Classes/controller/chat/TestFeedBackController.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/command/chat/SupportCommands.h"
#include "Classes/controller/account/LogOut.h"

namespace game {

namespace {
Ref<TestFeedBackController> s_instance;
const PurgeAtLogOut s_purge(&TestFeedBackController::purge);
}

TestFeedBackController* TestFeedBackController::shared() {
    if (!s_instance) s_instance = adopt(new TestFeedBackController);
    return s_instance;
}

void TestFeedBackController::purge() { s_instance = nullptr; }

TestFeedBackController::TestFeedBackController() {
    news()->addObserver(this, &TestFeedBackController::takeQuestions, "TESTFEEDBACK_CMDBACK");
    news()->addObserver(this, &TestFeedBackController::takeAnswer, "TESTFEEDBACK_DATACHANGE");
}

void TestFeedBackController::initFeedBack(const Outcome& outcome) { (new TestFeedBackCommand)->sendAndRelease(outcome); }

void TestFeedBackController::takeQuestions(Object* answer) {
    // Take the questions only once per object. `questions` is never emptied here, so a second
    // notice would append the same rows again.
    news()->removeObserver(this, "TESTFEEDBACK_CMDBACK");
    const Dictionary* params = CCCommonUtils::castDict(answer);
    m_version = params->stringForKey("version");
    m_name = params->stringForKey("name");
    m_serverId = params->stringForKey("serverId");
    // The division is done in floating point, so part of a second survives: 90500 becomes 90.5.
    m_endTime = params->doubleForKey("endTime") / 1000;
    const Array* asked = params->arrayForKey("suggestion");
    for (long i = 0; asked && asked->dictAt(i); ++i) {
        // Start with the flag at 0, so that answers the server already has are not sent back to
        // it.
        Dictionary* question = rowOf({{"fixFlag", 0}});
        for (const char* key : {"index", "content", "suggestion"}) question->setString(asked->dictAt(i)->stringForKey(key), key);
        questions->addObject(question);
        m_hasAtLeastOne |= !question->stringForKey("suggestion").empty();
    }
    m_hasInit = true;
    post("TESTFEEDBACK_OPEN");
}

void TestFeedBackController::takeAnswer(Object* change) {
    const Dictionary* answer = CCCommonUtils::castDict(change);
    for (long i = 0; Dictionary* question = questions->dictAt(i); ++i)
        if (question->intForKey("index") == answer->intForKey("index"))
            fill(question, {{"suggestion", answer->stringForKey("suggestion")}, {"fixFlag", 1}});
    m_hasAtLeastOne = true;
}

void TestFeedBackController::sendCmd() {
    for (long i = 0; Dictionary* question = questions->dictAt(i); ++i) {
        if (!question->boolForKey("fixFlag")) continue;
        // Clear the flag before sending, so that another call during the request does not send the
        // same answer twice. If the request fails, the handler sets the flag again and the next
        // call retries.
        fill(question, {{"fixFlag", 0}});
        const std::string answer = question->stringForKey("suggestion");
        (new TestFeedBackSaveCommand(m_version, question->intForKey("index"), answer, m_name, text::toInt(m_serverId)))
            ->sendAndRelease(Outcome(question).failed([question] {
                fill(question, {{"fixFlag", 1}});
            }));
        m_hasAtLeastOne = true;
    }
}

}
