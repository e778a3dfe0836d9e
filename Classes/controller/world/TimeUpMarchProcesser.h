#pragma once

#include <map>
#include <set>
#include <string>

#include "Classes/engine.h"
#include "Classes/net/QuestionPause.h"

namespace game {

struct MarchInfo;

/// Asks the server about the player's marches when one of them is past its end without news: with a pause between the questions, and
/// three times for each march, whatever the answers say.
class TimeUpMarchProcesser : public Object {
public:
    static TimeUpMarchProcesser* getInstance();

    void addTimeUpMarch(const std::string& uuid) { m_waiting.insert(uuid); }
    void removeTimeUpMarch(const std::string& uuid) { m_waiting.erase(uuid); }
    /// Waits for the march, or no longer.
    void check(const MarchInfo& march);
    bool isNeedSendRequest() const;
    void sendRequest();
    /// Asks if it is time to, and the server has not been asked too often in vain.
    void refresh();
    void resetRetryTime() { m_questions.clear(); }
    void clear();
    /// The player's soldiers ("army") and marches ("m"); null when the server has refused.
    void requestDataBack(const Dictionary* answer);

private:
    std::set<std::string> m_waiting;
    std::map<std::string, int> m_questions;  // march → how often the server was asked for it
    QuestionPause m_pause;
};

}
