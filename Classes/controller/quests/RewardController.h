#pragma once

#include <string>

#include "Classes/engine.h"
#include "Classes/model/quests/Reward.h"

namespace game {

/// Brings granted rewards into the model, and knows their names and pictures.
///
/// An entry of a reward list has "type", "value" (the amount, or an item's "itemId" and new "count") and perhaps "total".
/// A fly list holds triples of integers: the type, then the amount and 0, or an id and its count.
class RewardController : public Object {
public:
    static RewardController* getInstance();

    /// Takes over the new totals and empties the list. With `fly` the result tells the player what came.
    std::string retReward(Array* rewards, bool fly);
    /// The same for a hint, which also says where to find items: "Wood (10,000) + 1" changes no store yet.
    std::string takeForHint(Array* rewards);
    /// The fly list of rewards that are not applied yet; null for none.
    Array* retRewardArr(const Array* rewards);
    std::string getRewardNameInArrayByIndex(const Array* rewards, int index);
    std::int64_t getRewardCountInArrayByIndex(const Array* rewards, int index);
    /// "Wood + 1,000  Food + 20  "
    std::string flyReward(const Array* flyList);

    /// From amounts by name; the entries also carry "notCollect".
    Array* getRewardArr(const Dictionary* amounts);
    /// From "name,id,amount|…" to entries with "t", "id" and "v".
    Array* getBossReward(const std::string& text);

    /// An unknown name counts as silver.
    int getTypeByName(const std::string& name);
    // `value` is the id of an item or general; "" for what has no name or picture
    std::string getNameByType(int type, int value = 0);
    std::string getPicByType(int type, int value = 0);
    std::string getSmallPicByType(int type, int value = 0);

    /// What the model holds of a type that is counted in whole numbers; null for the others.
    static int* stockOf(int type);
    void aniComplete(Node* node) { node->removeFromParent(); }
};

inline RewardController* prizes() { return RewardController::getInstance(); }

}
