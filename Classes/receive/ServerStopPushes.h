#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// Announcement that the server will stop. Unused in the game.
class SystemUpdatePush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// Notification that the server has stopped. Unused in the game.
class ServerStop {
public:
    static void handleResponse(engine::Dictionary* push);
};

}
