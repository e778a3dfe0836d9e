#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>

#include "ExBaseData.pb.h"

class DseInit;

namespace server {

/// All that the server knows of one player.
struct PlayerState {
    std::string uid, openId, name = "Rowan";
    int pic = 0, level = 5, exp = 0;
    std::int64_t gold = 5000;
    /// By resource code: wood, food, iron, stone, silver.
    std::array<std::int64_t, 5> resources{};
    std::map<int, ExBuilding> buildings;
    std::map<int, ExQueue> queues;
    /// Counts by item id.
    std::map<int, int> items;

    void fillInit(DseInit& init) const;
};

/// A lord of level 5 who has done the tutorial.
PlayerState samplePlayer(const std::string& uid, const std::string& openId);

}
