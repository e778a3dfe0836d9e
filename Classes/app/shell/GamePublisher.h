#pragma once

#include <string>

namespace game {

/// Address of the game server, if the Android shell specifies one. The game itself does not use it.
class GamePublisher {
public:
    static std::string getServerIp();
    static std::string getServerZone();
    /// Returns the server's port, or 80 if the shell specifies none.
    static int getServerPort();
};

}
