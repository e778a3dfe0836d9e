#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// Announcement that the server will stop at "time". Shows the player how many minutes are left.
class SystemUpdatePush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// Notification that the server has stopped. Ends the game if its "t" is 1.
class ServerStop {
public:
    static void handleResponse(engine::Dictionary* push);
};

}
