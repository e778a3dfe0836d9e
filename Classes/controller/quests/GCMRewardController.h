#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

namespace game {

/// A gift that a push notification has announced. Unused in the game.
struct GCMRewardInfo {
    std::string actId, title, contents;
    std::string reward;  // "kind,id,amount|…"
};

/// Applies rewards that contain new totals, and shows them flying over the window. Also holds the gifts that push notifications have
/// announced. A pair list contains, in turn, the name of a kind of reward and the amount gained; after "general" comes the general's id.
class GCMRewardController : public Object {
public:
    static GCMRewardController* getInstance();
    static void purgeData();

    // Gifts
    void initGCMRewardData(const Dictionary* state);
    /// Claims the gift. When the server has granted it, it is removed from `gifts`.
    int sendReward(const std::string& actId, const Outcome& outcome = {});
    void removeGift(const std::string& actId);
    std::vector<GCMRewardInfo> gifts;

    // Applying rewards. Both functions return a pair list.
    /// `totals` contains new totals by name, and the lists "goods" and "general".
    Array* retReward(const Dictionary* totals);
    /// `rewards` is a reward list, as `RewardController` describes it.
    Array* retReward2(const Array* rewards, bool fly = true);

    /// Returns resources, currencies and generals as pairs, and items as dictionaries. Does not apply them.
    Array* getFlyArr(const Array* rewards);
    void flyReward(const Array* pairs);
    /// Shows the items with the amounts gained: the difference between an item's "count" and the number that the player holds.
    void flyToolReward(const Array* items);
    std::string getPicByType(const std::string& kind, int value = 0);
    void aniComplete(Node* node) { node->removeFromParent(); }
};

}
