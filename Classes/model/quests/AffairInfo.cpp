/*
 * Creates affairs and fills them from a data row, converting the reward time to the device's
 * clock.
 */
#include "Classes/model/quests/AffairInfo.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"

namespace game {

AffairInfo* AffairInfo::create() { return initialised(new AffairInfo); }

void AffairInfo::parse(const Dictionary* row) {
    take(row, "id", id);
    take(row, "uid", uid);
    take(row, "reward", reward);
    take(row, "type", type);
    take(row, "cost", cost);
    take(row, "color", color);
    take(row, "rewardCd", rewardCd);
    take(row, "option", option);
    // Whole seconds go into the time conversion; the division drops the remainder, so 1999 becomes
    // 1.
    rewardTime = worldSeconds(data()->changeTime(row->longForKey("rewardTime") / 1000));
}

}
