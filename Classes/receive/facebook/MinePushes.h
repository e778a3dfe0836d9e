#pragma once

#include "Classes/engine.h"

namespace game {

/// Sent when a friend asks the player for help in the friend's gold mine.
class MineCallHelpPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a friend has started to work in the player's gold mine.
class MineHelpPush {
public:
    static void handleResponse(Dictionary* push);
};

}
