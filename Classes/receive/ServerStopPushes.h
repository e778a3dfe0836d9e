#pragma once

namespace engine {
class Dictionary;
}

namespace game {

/// The server will stop at "time": tells the player how many minutes are left.
class SystemUpdatePush {
public:
    static void handleResponse(engine::Dictionary* push);
};

/// The server has stopped: the game ends.
class ServerStop {
public:
    static void handleResponse(engine::Dictionary* push);
};

}
