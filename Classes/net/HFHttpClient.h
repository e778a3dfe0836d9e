#pragma once

#include <deque>

#include "Classes/net/HFHttpRequest.h"
#include "Classes/net/HFHttpResponse.h"

namespace game {

/// HTTP client of `UploadImageController`. It sends requests one after another on its own thread, and passes the responses to the
/// requests' targets on the main thread.
class HFHttpClient : public engine::Object {
public:
    static HFHttpClient* getInstance();
    HFHttpClient();

    void send(HFHttpRequest* request);
    /// Returns the number of requests whose responses have not been handled yet.
    int getRequestQueueSize() const { return m_pending; }
    bool getUsePersistConnection() const { return m_transport->keepsConnections(); }
    void setUsePersistConnection(bool use) { m_transport->setKeepsConnections(use); }

private:
    /// Called once per frame while responses are waiting. Passes one of them to its target.
    void dispatchResponseCallbacks(float seconds);
    void answer(HFHttpRequest& request, const engine::HttpResponse& outcome);

    CCSafeObject<engine::HttpClient> m_transport;
    std::deque<std::pair<CCSafeObject<HFHttpRequest>, CCSafeObject<engine::HttpResponse>>> m_answered;
    int m_pending = 0;
};

}
