#pragma once

#include <string>

namespace game {

/// The game server that the publisher's build of the shell names.
class GamePublisher {
public:
    static std::string getServerIp();
    static std::string getServerZone();
    /// 80 when the shell names none.
    static int getServerPort();
};

}
