#include "Classes/net/HFHttpClient.h"

#include "Classes/engine.h"
#include "engine/device/Files.h"

namespace game {

HFHttpClient* HFHttpClient::getInstance() {
    static const CCSafeObject<HFHttpClient> instance = engine::adopt(new HFHttpClient);
    return instance;
}

HFHttpClient::HFHttpClient() : m_transport(engine::adopt(new HttpClient)) {}

void HFHttpClient::send(HFHttpRequest* request) {
    if (!request) return;
    ++m_pending;
    const CCSafeObject<HttpRequest> transfer = engine::adopt(new HttpRequest);
    transfer->setRequestType(request->getRequestType());
    transfer->setUrl(request->getUrl());
    transfer->setHeaders(request->getHeaders());
    const CCSafeObject<HFHttpRequest> held = request;
    const std::string& path = request->getUploadFile();
    if (path.empty() || request->getRequestType() != HttpRequest::Type::Post) {
        transfer->setRequestData(request->getRequestData());
    } else {
        std::string contents;
        if (!Files::shared()->read(path, contents)) {
            Director::getInstance()->performOnMainThread([this, held] {
                const CCSafeObject<HttpResponse> outcome = engine::adopt(new HttpResponse(held));
                outcome->m_error = "The file to upload cannot be read";
                answer(*held, *outcome);
            });
            return;
        }
        transfer->addFormPart({"file", contents, path.substr(path.rfind('/') + 1), "application/octet-stream"});
        transfer->addFormPart({"data", request->getRequestData(), "", ""});
    }
    transfer->setResponseFunction([this, held](HttpResponse* outcome) { answer(*held, *outcome); });
    m_transport->send(transfer);
}

void HFHttpClient::answer(HFHttpRequest& request, const HttpResponse& outcome) {
    --m_pending;
    // Taken out first: a target that keeps its request would otherwise keep itself alive.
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
