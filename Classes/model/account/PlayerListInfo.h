#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A row of a ranking of players.
class PlayerRankInfo : public Node {
public:
    static PlayerRankInfo* create();
    using Node::update;
    void update(Dictionary* data, double = 0);

    std::string allianceName, abbr, uid, name, pic;
    unsigned power = 0, armyKill = 0;
    int level = 0, picVer = 0;
};

/// A player found by a search.
class PlayerSearchInfo : public Object {
public:
    explicit PlayerSearchInfo(Dictionary* data);

    std::string lang, name, pic, uid, allianceName, abbr;
    int power = 0, level = 0, serverId = -1;
};

}
