#pragma once

#include <string>

namespace game {

/// The game server that the publisher's build of the shell specifies.
class GamePublisher {
public:
    static std::string getServerIp();
    static std::string getServerZone();
    /// Returns 80 if the shell specifies no port.
    static int getServerPort();
};

}
