#pragma once

#include <string>

#include "Classes/engine.h"
#include "engine/device/HttpClient.h"

namespace game {

/// Asks the service in the settings for the text in the player's language. The caller adds his callback and sends it.
Ref<HttpRequest> translationRequest(const std::string& text, const std::string& tag);

}
