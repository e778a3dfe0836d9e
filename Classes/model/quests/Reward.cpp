/*
 * Reads one reward entry whose value is either a dictionary or a plain number, which is an id for
 * goods, generals and equipment and an amount otherwise.
 */
#include "Classes/model/quests/Reward.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

Reward Reward::of(const Dictionary* entry) {
    Reward reward{entry->intForKey("type")};
    if (const Dictionary* item = entry->dictForKey("value")) {
        reward.amount = 1;
        for (const char* key : {"id", "itemId"}) take(item, key, reward.id);
        // Later keys overwrite earlier ones: "count" 50 with "num" 5 gives 5.
        for (const char* key : {"count", "rewardAdd", "num"}) take(item, key, reward.amount);
    } else if (reward.type == REWARD_GOODS || reward.type == REWARD_GENERAL || reward.type == REWARD_EQUIP) {
        reward.id = entry->intForKey("value");
        reward.amount = 1;
    } else {
        reward.amount = entry->longForKey("value");
    }
    return reward;
}

}
