#pragma once

#include <deque>

#include "Classes/net/HFHttpRequest.h"
#include "Classes/net/HFHttpResponse.h"

namespace game {

/// HTTP client for the game's own web services. Sends requests one after another on its own thread, and calls their targets on the main
/// thread.
class HFHttpClient : public engine::Object {
public:
    static HFHttpClient* getInstance();
    HFHttpClient();

    void send(HFHttpRequest* request);
    /// The number of requests without a response.
    int getRequestQueueSize() const { return m_pending; }
    bool getUsePersistConnection() const { return m_transport->keepsConnections(); }
    void setUsePersistConnection(bool use) { m_transport->setKeepsConnections(use); }

private:
    /// Runs once per frame, and handles one response.
    void dispatchResponseCallbacks(float seconds);
    void answer(HFHttpRequest& request, const engine::HttpResponse& outcome);

    CCSafeObject<engine::HttpClient> m_transport;
    std::deque<std::pair<CCSafeObject<HFHttpRequest>, CCSafeObject<engine::HttpResponse>>> m_answered;
    int m_pending = 0;
};

}
