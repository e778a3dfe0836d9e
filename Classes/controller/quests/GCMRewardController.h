#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"
#include "Classes/net/Outcome.h"

namespace game {

/// A gift that a push notification has announced.
struct GCMRewardInfo {
    std::string actId, title, contents;
    std::string reward;  // "kind,id,amount|…"
};

/// Applies rewards that tell the new totals and lets them fly over the window; keeps the gifts of push notifications.
///
/// A pair list holds a kind's name and the amount gained, in turn.
class GCMRewardController : public Object {
public:
    static GCMRewardController* getInstance();
    static void purgeData();

    // Gifts
    void initGCMRewardData(const Dictionary* state);
    /// Claims the gift, which leaves the queue when it is granted.
    int sendReward(const std::string& actId, const Outcome& outcome = {});
    void removeGift(const std::string& actId);
    std::vector<GCMRewardInfo> gifts;

    // Both give the pair list
    /// From new totals by name, with "goods" and "general".
    Array* retReward(const Dictionary* totals);
    /// From a reward list.
    Array* retReward2(const Array* rewards, bool fly = true);

    /// Pairs, and the dictionaries of items between them; nothing is applied.
    Array* getFlyArr(const Array* rewards);
    void flyReward(const Array* pairs);
    /// Each item shows by how much its "count" exceeds what the player holds.
    void flyToolReward(const Array* items);
    std::string getPicByType(const std::string& kind, int value = 0);
    void aniComplete(Node* node) { node->removeFromParent(); }
};

}
