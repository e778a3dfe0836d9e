#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// Announcement that the server will stop at "time". Starts the countdown that the player sees. Unused in the game.
class SystemUpdatePush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// Notification that the server has stopped. Ends the game if its "t" is 1. Unused in the game.
class ServerStop {
public:
    static void handleResponse(engine::Dictionary* push);
};

}
