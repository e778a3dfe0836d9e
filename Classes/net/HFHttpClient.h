#pragma once

#include <deque>

#include "Classes/net/HFHttpRequest.h"
#include "Classes/net/HFHttpResponse.h"

namespace game {

/// Requests to the game's own web endpoints, one after another on a thread of their own. The answers come to their
/// targets on the main thread.
class HFHttpClient : public engine::Object {
public:
    static HFHttpClient* getInstance();
    HFHttpClient();

    void send(HFHttpRequest* request);
    /// Requests without an answer yet.
    int getRequestQueueSize() const { return m_pending; }
    bool getUsePersistConnection() const { return m_transport->keepsConnections(); }
    void setUsePersistConnection(bool use) { m_transport->setKeepsConnections(use); }

private:
    /// One answer a frame.
    void dispatchResponseCallbacks(float seconds);
    void answer(HFHttpRequest& request, const engine::HttpResponse& outcome);

    CCSafeObject<engine::HttpClient> m_transport;
    std::deque<std::pair<CCSafeObject<HFHttpRequest>, CCSafeObject<engine::HttpResponse>>> m_answered;
    int m_pending = 0;
};

}
