#pragma once

#include <cstdint>

namespace engine {
class Dictionary;
}

namespace game {

/// The "type" of an entry in a reward list. The first six values are those of `ResourceType`.
enum RewardType {
    REWARD_WOOD = 0,
    REWARD_FOOD = 1,
    REWARD_IRON = 2,
    REWARD_STONE = 3,
    REWARD_SILVER = 4,
    REWARD_GOLD = 5,
    REWARD_EXP = 6,
    REWARD_GOODS = 7,
    REWARD_GENERAL = 8,
    REWARD_POWER = 9,
    REWARD_HONOR = 10,
    REWARD_ALLIANCE_POINT = 11,
    REWARD_CHIP = 12,
    REWARD_DIAMOND = 13,
    REWARD_EQUIP = 14,
};

/// One reward as a screen shows it.
struct Reward {
    /// Reads an entry of a reward list. If the entry of an item contains "num" or "rewardAdd", this is the amount, and "count" is the
    /// player's new total. Otherwise, "count" is the amount.
    static Reward of(const engine::Dictionary* entry);

    int type = REWARD_WOOD;
    int id = 0;  // only for an item, a piece of equipment or a general
    std::int64_t amount = 0;
};

}
