#pragma once

#include <map>
#include <string>

#include "Classes/engine.h"

namespace game {

struct MarchInfo;

/// Asks the server about the player's marches when one of them is past its end without news.
class TimeUpMarchProcesser : public Object {
public:
    static TimeUpMarchProcesser* getInstance();

    void addTimeUpMarch(const std::string& uuid) { m_waiting.try_emplace(uuid, 0); }
    void removeTimeUpMarch(const std::string& uuid) { m_waiting.erase(uuid); }
    /// Waits for the march, or no longer.
    void check(const MarchInfo& march);
    bool isNeedSendRequest() const;
    void sendRequest();
    /// Asks if it is time to, and the server has not been asked too often in vain.
    void refresh();
    void resetRetryTime() { m_retries = 0; }
    void clear();
    /// The player's soldiers ("army") and marches ("m"); null when the server has refused.
    void requestDataBack(const Dictionary* answer);

private:
    std::map<std::string, double> m_waiting;  // march → when the server was asked last
    int m_retries = 0;
};

}
