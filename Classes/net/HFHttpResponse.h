#pragma once

#include "Classes/net/HFHttpRequest.h"

namespace game {

/// The response to an `HFHttpRequest`. Only status 200 counts as success.
class HFHttpResponse : public engine::HttpResponse {
public:
    using engine::HttpResponse::HttpResponse;
    HFHttpRequest* getRequest() const { return static_cast<HFHttpRequest*>(getHttpRequest()); }
};

}
