#pragma once

#include "Classes/engine.h"

namespace game {

/// Handler for chat messages that arrive as named events.
class ChatPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Handler for a ban: a moderator has silenced a player.
class ChatBanPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Handler for the player's promotion to moderator. Unused in the game.
class MODSetPush {
public:
    static void handleResponse(Dictionary*) {}
};

}
