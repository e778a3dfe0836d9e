#pragma once

#include <map>
#include <set>
#include <string>

#include "Classes/engine.h"
#include "Classes/net/RequestInterval.h"

namespace game {

struct MarchInfo;

/// Requests the player's marches from the server when one of them is overdue: its end time has passed without a push. There is a pause
/// between requests, and the number of requests for a march is limited.
class TimeUpMarchProcesser : public Object {
public:
    static TimeUpMarchProcesser* getInstance();

    void addTimeUpMarch(const std::string& uuid) { m_waiting.insert(uuid); }
    void removeTimeUpMarch(const std::string& uuid) { m_waiting.erase(uuid); }
    /// Starts tracking the march if it is the player's, still outbound and past its arrival time; stops tracking it if it is not outbound.
    void check(const MarchInfo& march);
    bool isNeedSendRequest() const;
    void sendRequest();
    /// Sends the request if the pause is over and a tracked march has requests left.
    void refresh();
    void resetRetryTime() { m_questions.clear(); }
    void clear();
    /// Handles the answer: the player's soldiers ("army") and marches ("m"). `answer` is null if the server has refused the request.
    void requestDataBack(const Dictionary* answer);

private:
    std::set<std::string> m_waiting;
    std::map<std::string, int> m_questions;  // march id → number of requests sent for the march
    RequestInterval m_interval;
};

}
