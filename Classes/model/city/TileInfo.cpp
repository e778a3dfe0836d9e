/*
 * Turns rows of data into the city's plots and blocks of land, and derives the state of each from
 * its unlock number.
 */
#include "Classes/model/city/TileInfo.h"

#include "Classes/Ext/CCCommonUtils.h"

namespace game {

TileInfo::TileInfo(const Dictionary* row) {
    position = row->intForKey("position");
    unlock = row->intForKey("unlock");
    state = unlock == 1 ? TILE_OPEN : TILE_LOCKED;
    hide = row->intForKey("hide");
}

BigTileInfo::BigTileInfo(const Dictionary* row) {
    id = row->intForKey("id");
    unlock = row->intForKey("unlock");
    silver = row->intForKey("silver");
    wood = row->intForKey("wood");
    stone = row->intForKey("stone");
    food = row->intForKey("food");
    iron = row->intForKey("iron");
    lv = row->intForKey("lv");
    position = row->stringForKey("position");
    // Only 1 and 2 have states of their own here; 0, 3 or any other number counts as locked.
    state = unlock == 1 ? TILE_OPEN : unlock == 2 ? TILE_OTHER : TILE_LOCKED;
    pos = row->intForKey("pos");
}

std::vector<int> BigTileInfo::plots() const {
    std::vector<int> plots;
    // "3;7" gives {3, 7}.
    for (const std::string& piece : CCCommonUtils::splitString(position, ";")) plots.push_back(text::toInt(piece));
    return plots;
}

}
