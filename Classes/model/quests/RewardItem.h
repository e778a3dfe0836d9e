/*
 * Looks up a display name for four reward types, and gives an empty string for any other.
 */
#pragma once

#include <string>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/quests/Reward.h"

namespace game {

/// The type of a reward from a battle. Unused in the game.
class RewardItem : public Object {
public:
    std::string getItemName() const {
        // Built once, at the first call, and shared by all objects; `lang` still runs at each
        // call.
        static const std::map<int, std::string> names = {{REWARD_WOOD, texts::woodReward},
                                                         {REWARD_IRON, texts::ironReward},
                                                         {REWARD_SILVER, texts::vip},
                                                         {REWARD_EXP, texts::experienceReward}};
        // The check comes first because `at` throws for a missing key.
        return names.count(type) ? lang(names.at(type)) : "";
    }
    int type = REWARD_WOOD;
};

}
