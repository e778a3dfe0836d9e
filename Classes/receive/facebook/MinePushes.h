#pragma once

#include "Classes/engine.h"

namespace game {

/// A friend calls for help in his mine.
class MineCallHelpPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A friend has come to work in the player's mine.
class MineHelpPush {
public:
    static void handleResponse(Dictionary* push);
};

}
