#pragma once

#include "Classes/net/HFHttpRequest.h"

namespace game {

/// The response to an `HFHttpRequest`. A request counts as successful only if the HTTP status is 200.
class HFHttpResponse : public engine::HttpResponse {
public:
    using engine::HttpResponse::HttpResponse;
    HFHttpRequest* getRequest() const { return static_cast<HFHttpRequest*>(getHttpRequest()); }
};

}
