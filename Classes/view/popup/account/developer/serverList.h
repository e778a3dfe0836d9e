#pragma once

#include <functional>
#include <string>

#include "Classes/engine.h"
#include "engine/device/Json.h"

namespace game {

/// Asks the web service for its servers. `owner` lives until the answer; a failed request calls nobody.
void requestServerList(const std::string& query, Object* owner, std::function<void(const Json& answer)> take);

}
