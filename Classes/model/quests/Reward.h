#pragma once

#include <cstdint>

namespace engine {
class Dictionary;
}

namespace game {

/// The "type" of an entry in a reward list. The first six values are those of `ResourceType`.
enum RewardType {
    R_WOOD = 0,
    R_FOOD = 1,
    R_IRON = 2,
    R_STONE = 3,
    R_SILVER = 4,
    R_GOLD = 5,
    R_EXP = 6,
    R_GOODS = 7,
    R_GENERAL = 8,
    R_POWER = 9,
    R_HONOR = 10,
    R_ALLIANCE_POINT = 11,
    R_CHIP = 12,
    R_DIAMOND = 13,
    R_EQUIP = 14,
};

/// One reward as a screen shows it.
struct Reward {
    /// Reads an entry of a reward list. If the entry of an item contains "num" or "rewardAdd", this is the amount, and "count" is the
    /// player's new total. Otherwise, "count" is the amount.
    static Reward of(const engine::Dictionary* entry);

    int type = R_WOOD;
    int id = 0;  // only for an item, a piece of equipment or a general
    std::int64_t amount = 0;
};

}
