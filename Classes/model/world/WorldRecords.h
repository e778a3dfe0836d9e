#pragma once

#include <string>

#include "Classes/engine.h"

// The small records that the world controller keeps beside tiles and marches.

namespace game {

/// A battle on the map with a fixed time.
struct WorldActivityInfo {
    enum State { Unknown = 0, Announced = 2, Begun = 3 };

    int open = 0, start = 0, end = 0;
    int state = Unknown;
};

/// A tile that the player keeps under a name.
struct FavoriteTile {
    Point point;
    std::string name;
    int type = 0;  // see FavoriteType
    int serverId = 0, createTime = 0;
    bool isNew = false;  // not yet seen in the list
};

/// A kingdom on the map of kingdoms.
struct ServerListInfo {
    int id = 0;
    std::string name;
    bool hot = false;
    int picture = 1;   // of its island, 1 to 6
    int x = 0, y = 0;  // its cell
    std::string banner, kingAllianceName, allianceIcon, kingName, abbr;
};

}
