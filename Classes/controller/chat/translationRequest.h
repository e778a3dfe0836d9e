#pragma once

#include <string>

#include "Classes/engine.h"
#include "engine/device/HttpClient.h"

namespace game {

/// Returns a request to translate the text into the player's language. The caller adds a callback and sends the request.
Ref<HttpRequest> translationRequest(const std::string& text, const std::string& tag);

}
