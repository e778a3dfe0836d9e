#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/model/quests/Reward.h"

namespace game {

/// Applies granted rewards to the model, and provides the names and pictures of rewards.
///
/// An entry of a reward list has "type", "value" (the amount, or an item's "itemId" and new "count") and perhaps "total".
/// A fly list holds three integers for each gain: type, amount and 0; for items and equipment: type, id and count.
class RewardController : public Object {
public:
    static RewardController* getInstance();

    /// Applies the rewards, which contain new totals, and empties the list. Does not apply generals, equipment, honour or alliance points.
    /// With `fly`, returns a text that lists the gains.
    std::string retReward(Array* rewards, bool fly);
    /// Like `retReward` with `fly`. If there are items among the rewards, the text adds that they are in the bag.
    std::string applyAndDescribe(Array* rewards);
    /// Returns the fly list of rewards that are not applied yet. Unused in the game.
    Array* retRewardArr(const Array* rewards);
    std::string getRewardNameInArrayByIndex(const Array* rewards, int index);
    std::int64_t getRewardCountInArrayByIndex(const Array* rewards, int index);
    /// Returns a text such as "Wood + 1,000  Food + 20  ".
    std::string flyReward(const Array* flyList);

    /// Makes a reward list from amounts of resources, experience and power by name. An entry's "notCollect" is the part that has not been
    /// collected yet.
    Array* getRewardArr(const Dictionary* amounts);
    /// Converts "name,id,amount|…" to entries with "t" (the type), "id" and "v" (the amount).
    Array* getBossReward(const std::string& text);

    /// Returns the type of the reward with this name, such as "wood"; silver for an unknown name.
    int getTypeByName(const std::string& name);
    // Names and pictures: `value` is the id of an item or general. The result is "" if there is no name or picture.
    std::string getNameByType(int type, int value = 0);
    std::string getPicByType(int type, int value = 0);
    std::string getSmallPicByType(int type, int value = 0);

    /// Returns a pointer to the player's amount of a resource, gold, experience, chips or diamonds; null for all other types of reward.
    static int* stockOf(int type);
    void aniComplete(Node* node) { node->removeFromParent(); }
};

inline RewardController* prizes() { return RewardController::getInstance(); }

}
