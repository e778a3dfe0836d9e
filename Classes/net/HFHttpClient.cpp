/*
 * Sends each request as a separate transfer and hands the results back later. Finished transfers
 * queue up in m_answered, from which a scheduled function takes one per frame and calls the
 * request's target. m_pending counts a request from send until just before its target is called.
 */
#include "Classes/net/HFHttpClient.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/engine.h"

namespace game {

HFHttpClient* HFHttpClient::getInstance() {
    static const CCSafeObject<HFHttpClient> instance = engine::adopt(new HFHttpClient);
    return instance;
}

HFHttpClient::HFHttpClient() : m_transport(engine::adopt(new HttpClient)) {
    m_transport->setKeepsConnections(true);
    m_transport->setIpv4Only(true);
}

void HFHttpClient::send(HFHttpRequest* request) {
    if (!request) return;
    ++m_pending;
    const CCSafeObject<HttpRequest> transfer = engine::adopt(new HttpRequest);
    transfer->setRequestType(request->getRequestType());
    transfer->setUrl(request->getUrl());
    transfer->setHeaders(request->getHeaders());
    transfer->setLargestResponse(request->getLargestResponse());
    // Captured by the response function below, so the request outlives the transfer even if the
    // caller drops it.
    const CCSafeObject<HFHttpRequest> held = request;
    const std::string& path = request->getUploadFile();
    if (path.empty() || request->getRequestType() != HttpRequest::Type::Post) {
        transfer->setRequestData(request->getRequestData());
    } else {
        // For a path without a slash, rfind returns npos, and npos + 1 wraps to 0, so the whole
        // path becomes the file name.
        transfer->addFormPart({"file", "", path.substr(path.rfind('/') + 1), "application/octet-stream", path});
        transfer->addFormPart({"data", request->getRequestData(), "", ""});
    }
    transfer->setResponseFunction([this, held](HttpResponse* outcome) {
        scheduler()->schedule(this, &HFHttpClient::dispatchResponseCallbacks, 0);
        m_answered.emplace_back(held, outcome);
    });
    m_transport->send(transfer);
}

void HFHttpClient::dispatchResponseCallbacks(float) {
    // Copies both references, because pop_front destroys the queue's own.
    const auto [request, outcome] = m_answered.front();
    m_answered.pop_front();
    // Stop before the target is called: a schedule made during that call would otherwise be
    // cancelled.
    if (m_answered.empty()) scheduler()->unscheduleAllForTarget(this);
    answer(*request, *outcome);
}

void HFHttpClient::answer(HFHttpRequest& request, const HttpResponse& outcome) {
    // Counted down first, so that requests without a target leave the count, too.
    --m_pending;
    // Remove the request's reference to its target. If the target also refers to the request, neither of them would ever be destroyed.
    const CCSafeObject<Object> target = std::move(request.m_target);
    if (!target || !request.m_completion) return;
    const CCSafeObject<HFHttpResponse> response = engine::adopt(new HFHttpResponse(&request));
    response->m_code = outcome.m_code;
    response->m_succeed = outcome.m_succeed && outcome.m_code == 200;
    response->m_body = outcome.m_body;
    response->m_header = outcome.m_header;
    response->m_error = outcome.m_error;
    (target->*request.m_completion)(this, response);
}

}
