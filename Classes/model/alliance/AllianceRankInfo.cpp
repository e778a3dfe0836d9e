/*
 * Creates rows for the ranking of alliances and fills them from server data.
 */
#include "Classes/model/alliance/AllianceRankInfo.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/model/alliance/AllianceInfo.h"

namespace game {

AllianceRankInfo* AllianceRankInfo::create() {
    auto* row = new AllianceRankInfo;
    row->autorelease();
    return row;
}

void AllianceRankInfo::update(const Dictionary* row) {
    allianceName = row->stringForKey("alliancename");
    abbr = row->stringForKey("abbr");
    uid = row->stringForKey("uid");
    // The server sends an index, which is turned into a picture name here. Without the key, the
    // former icon stays, as do scores whose keys are missing.
    if (row->has("icon")) icon = CCCommonUtils::getPicByIndex(row->intForKey("icon"), true);
    leader = row->stringForKey("leader");
    takeScore(row, "fightpower", fightPower);
    nums = row->intForKey("nums");
    takeScore(row, "armyKill", armyKill);
}

}
