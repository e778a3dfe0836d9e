/*
 * Holds the server's state of a siege and derives the event's phase from its times. The tables in
 * parse pair each key with the member it fills. phaseAt has no clock of its own: it compares the
 * stored times with the one that the caller passes in.
 */
#include "Classes/model/events/AllianceActivityInfo.h"

#include "Classes/Ext/Shorthand.h"

namespace game {

void AllianceActivityInfo::parse(const Dictionary* row) {
    if (!row) return;
    using Members = std::initializer_list<std::pair<const char*, int*>>;
    for (const auto& [key, time] : Members{{"activityST", &activityST},
                                           {"activityET", &activityET},
                                           {"siegeST", &siegeST},
                                           {"siegeET", &siegeET},
                                           {"nextRoundTime", &nextRoundTime},
                                           {"rewardTime", &rewardTime}})
        take(row, key, *time);
    for (const auto& [key, number] : Members{{"round", &round},
                                             {"x", &x},
                                             {"y", &y},
                                             {"monsterId", &monsterId},
                                             {"count", &count},
                                             {"userKill", &userKill},
                                             {"userRank", &userRank},
                                             {"allKill", &allKill},
                                             {"allRank", &allRank},
                                             {"state", &state},
                                             {"userState", &userState}})
        *number = row->intForKey(key);
    // An empty array replaces a missing list, so that the monsters of an earlier state do not
    // remain.
    Array* monsters = row->arrayForKey("monsterInfo");
    setMonsterInfo(monsters ? monsters : Array::create());
}

AllianceActivityInfo::Phase AllianceActivityInfo::phaseAt(int time) const {
    const bool isCalled = siegeST > 0;
    if (activityST <= 0) return Phase::NoData;
    // Until a siege is called, the starting second itself still counts as Waiting.
    if (!isCalled && time <= activityST) return Phase::Waiting;
    // This test must come before the one on activityET, or the payout would count as Siege while
    // the event still runs. With siegeET 200, rewardTime 300 and activityET 400, the times 200 and
    // 300 both give Paying.
    if (isCalled && siegeET <= time && time <= rewardTime) return Phase::Paying;
    if (time < activityET) return isCalled ? Phase::Siege : Phase::Open;
    return Phase::Over;
}

}
