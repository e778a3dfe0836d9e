#pragma once

#include <functional>
#include <string>

#include "Classes/engine.h"
#include "engine/device/Json.h"

namespace game {

/// Requests the server list from the web service. `owner` is kept alive until the answer. `take` is not called if the request fails.
void requestServerList(const std::string& query, Object* owner, std::function<void(const Json& answer)> take);

}
