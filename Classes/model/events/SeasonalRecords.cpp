/*
 * Builds plain records of seasonal events from rows that must not be null. The records differ in
 * how they keep rewards: the row's array itself, its first entry, or a separate array.
 * SnowBallActivityInfo has no such constructor and can be parsed again over its earlier values.
 */
#include "Classes/model/events/SeasonalRecords.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"

namespace game {

namespace {
// A missing list becomes an empty array, so the daily rewards start out non-null, unlike the
// rewards of the two exchanges.
Array* copyOf(const Array* list) { return list ? Array::createWithArray(list) : Array::create(); }

// Entries beyond the tenth are ignored. A shorter list leaves the other slots as they were: three
// entries replace only numbers[0] to numbers[2].
void takeNumbers(const Array* list, int (&numbers)[10]) {
    for (unsigned i = 0; list && i < list->count() && i < std::size(numbers); ++i) numbers[i] = list->intAt(i);
}
}

SocksExInfo::SocksExInfo(const Dictionary* row)
    : level(row->intForKey("level")),
      needNum(row->intForKey("needNum")),
      rewardId(row->stringForKey("rewardId")),
      reward(row->arrayForKey("reward")) {}

AprilFoolInfo::AprilFoolInfo(const Dictionary* row)
    : level(row->intForKey("level")), needNum(row->intForKey("needNum")), rewardId(row->stringForKey("rewardId")) {
    if (const Array* rewards = row->arrayForKey("reward")) reward = rewards->dictAt(0);
}

DailyRwdInfo::DailyRwdInfo(const Dictionary* row)
    : day(row->intForKey("day")),
      showDay(row->intForKey("showDay")),
      multiple(row->intForKey("multiple")),
      vipMultiple(row->intForKey("vipMultiple")),
      reward(copyOf(row->arrayForKey("reward"))),
      vipReward(copyOf(row->arrayForKey("vipReward"))) {}

void SnowBallActivityInfo::parse(const Dictionary* data) {
    refreshTime = worldSeconds(data->longForKey("refreshTime") / 1000);
    take(data, "ballCount", ballCount);
    take(data, "maxThrowCount", maxThrowCount);
    take(data, "todayThrowCount", todayThrowCount);
    takeNumbers(data->arrayForKey("goldArr"), goldCosts);
    takeNumbers(data->arrayForKey("expArr"), expThresholds);
}

}
