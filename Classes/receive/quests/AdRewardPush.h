#pragma once

#include "Classes/engine.h"

namespace game {

/// Sent when the player has got the reward for an advertisement. Shows a dialog, except during the tutorial.
class AdRewardPush {
public:
    static void handleResponse(Dictionary* push);
};

}
