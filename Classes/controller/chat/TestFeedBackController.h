/*
 * Declares the single questionnaire object, which keeps the questions, their answers and the
 * details that go back with each answer. Call `shared` before the questions arrive, since its
 * constructor registers the observers. Until then `questions` is empty and `sendCmd` sends
 * nothing.
 */
#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

namespace game {

/// The testers' questionnaire. Unused in the game.
class TestFeedBackController : public Object {
public:
    static TestFeedBackController* shared();
    // Drops the shared object with all its answers. The next call of `shared` starts with an empty
    // questionnaire.
    static void purge();

    /// Requests the questions.
    void initFeedBack(const Outcome& outcome = {});
    /// Sends the answers that have changed.
    void sendCmd();

    const std::string& getVersion() const { return m_version; }
    const std::string& getName() const { return m_name; }
    void setName(const std::string& name) { m_name = name; }
    const std::string& getServerId() const { return m_serverId; }
    void setServerId(const std::string& id) { m_serverId = id; }
    bool getHasInit() const { return m_hasInit; }
    void setHasInit(bool has) { m_hasInit = has; }
    bool getHasAtLeastOne() const { return m_hasAtLeastOne; }
    void setHasAtLeastOne(bool has) { m_hasAtLeastOne = has; }
    double getEndTime() const { return m_endTime; }

    /// One dictionary per question.
    const Ref<Array> questions = Array::create();

private:
    TestFeedBackController();
    void takeQuestions(Object* answer);
    void takeAnswer(Object* change);

    std::string m_version, m_name, m_serverId;
    // In seconds, converted from the server's milliseconds; 0 until the questions arrive.
    double m_endTime = 0;
    bool m_hasInit = false, m_hasAtLeastOne = false;
};

}
