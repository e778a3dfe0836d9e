/*
 * Builds the POST request that has a text's language detected and the text translated into the
 * language of the game.
 */
#include "Classes/controller/chat/translationRequest.h"

#include "Classes/Ext/LocalController.h"
#include "Classes/app/Settings.h"

namespace game {

Ref<HttpRequest> translationRequest(const std::string& text, const std::string& tag) {
    const Ref<HttpRequest> request = adopt(new HttpRequest);
    request->setRequestType(HttpRequest::Type::Post);
    request->setUrl(Settings::get("translator", Settings::get("web")) + "/translate_a/single");
    // Encode both values, because a `&` or `=` in the text would otherwise start a new field.
    request->setRequestData("client=t&sl=auto&tl=" + HttpClient::encode(LocalController::shared()->getLanguageFileName()) +
                            "&dt=t&ie=UTF-8&oe=UTF-8&source=btn&q=" + HttpClient::encode(text));
    request->setTag(tag);
    return request;
}

}
