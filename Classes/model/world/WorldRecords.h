#pragma once

#include <string>

#include "Classes/engine.h"

// Small records of the world controller, besides tiles and marches.

namespace game {

/// A scheduled battle on the world map.
struct WorldActivityInfo {
    enum State { Unknown = 0, Announced = 2, Begun = 3 };

    int open = 0, start = 0, end = 0;
    int state = Unknown;
};

/// A tile that the player has saved as a favourite, with a name.
struct FavoriteTile {
    Point point;
    std::string name;
    int type = 0;  // see FavoriteType
    int serverId = 0, createTime = 0;
    bool isNew = false;  // not yet seen by the player in the list
};

/// A kingdom on the map of kingdoms.
struct ServerListInfo {
    int id = 0;
    std::string name;
    bool hot = false;
    int picture = 1;   // number of the island's picture, 1 to 6
    int x = 0, y = 0;  // position in the grid of the kingdom map
    std::string banner, kingAllianceName, allianceIcon, kingName, abbr;
};

}
