#include "Classes/view/popup/account/developer/serverList.h"

#include "Classes/app/Settings.h"
#include "engine/device/HttpClient.h"

namespace game {

void requestServerList(const std::string& query, Object* owner, std::function<void(const Json&)> take) {
    const Ref<HttpRequest> request = adopt(new HttpRequest);
    request->setRequestType(HttpRequest::Type::Post);
    request->setUrl(Settings::get("web") + "/gameservice/getserverlist.php?" + query);
    request->setTag("error_report");
    request->setUserObject(owner);
    request->setResponseFunction([take = std::move(take)](HttpResponse* response) {
        if (response->isSucceed()) take(Json::parse(response->getResponseData(), "the list of servers"));
    });
    HttpClient::getInstance()->send(request);
}

}
