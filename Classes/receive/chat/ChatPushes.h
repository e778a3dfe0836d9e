#pragma once

#include "Classes/engine.h"

namespace game {

/// A line that comes as a named event.
class ChatPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A moderator has silenced a player.
class ChatBanPush {
public:
    static void handleResponse(Dictionary* push);
};

/// The player was made a moderator. His mark comes with the next log-in, so nothing changes now.
class MODSetPush {
public:
    static void handleResponse(Dictionary*) {}
};

}
