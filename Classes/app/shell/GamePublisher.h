#pragma once

#include <string>

namespace game {

/// Address of a game server. Unused in the game.
class GamePublisher {
public:
    static std::string getServerIp();
    static std::string getServerZone();
    /// Returns the server's port, or 80 if the shell specifies none.
    static int getServerPort();
};

}
