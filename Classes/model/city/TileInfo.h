#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

enum TileState { TILE_LOCKED = 1, TILE_OPEN = 2, TILE_OTHER = 16 };

/// A plot of the city on which a building can stand.
class TileInfo : public Object {
public:
    TileInfo() = default;
    explicit TileInfo(const Dictionary* row);
    void open() { unlock = 1, state = TILE_OPEN; }

    int position = 0;
    int unlock = 0;
    int state = TILE_LOCKED;
    int hide = 0;  // 1: the plot is not offered for a new building, 0: it is
};

/// A block of land outside the wall, whose plots open together.
class BigTileInfo : public Object {
public:
    BigTileInfo() = default;
    explicit BigTileInfo(const Dictionary* row);
    void open() { unlock = 1, state = TILE_OPEN; }
    std::vector<int> plots() const;

    int id = 0;
    int unlock = 0;
    int silver = 0, wood = 0, stone = 0, food = 0, iron = 0;
    int lv = 0;            // level of the castle that is required to open the land
    std::string position;  // numbers of the plots: "a;b"
    int state = TILE_LOCKED;
    int pos = 0;  // number of the node in the city's layout that holds the land's sign
};

}
