#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A game server in the web service's list, with the player's lord on that server if there is one.
class ServerInfo {
public:
    ServerInfo() = default;
    explicit ServerInfo(const Dictionary* row);

    int id = -1, port = 8088, level = -1;
    std::string name, zone, ip, platformId, nickName, gameUid;
    bool bRecommend = false, bNew = false;
};

/// A server that testers can switch to.
class ServerGroup : public Object {
public:
    explicit ServerGroup(const Dictionary* row);

    std::string name, zone, ip;
    int port;
};

}
