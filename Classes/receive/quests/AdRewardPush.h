#pragma once

#include "Classes/engine.h"

namespace game {

/// Tells the player that an advertisement's reward has come.
class AdRewardPush {
public:
    static void handleResponse(Dictionary* push);
};

}
