#pragma once

// Records of the seasonal events.

#include "Classes/Ext/rowsUnder.h"
#include "Classes/engine.h"

namespace game {

/// A level of the Christmas exchange: `needNum` socks for `reward`.
struct SocksExInfo {
    explicit SocksExInfo(const Dictionary* row);
    int level, needNum;
    std::string rewardId;
    Ref<Array> reward;  // null if the row has no reward
};

/// A level of the April Fool exchange: `needNum` items for `reward`.
struct AprilFoolInfo {
    explicit AprilFoolInfo(const Dictionary* row);
    int level, needNum;
    std::string rewardId;
    Ref<Dictionary> reward;  // null if the row has no reward
};

/// A day of the port's sign-in.
struct DailyRwdInfo {
    explicit DailyRwdInfo(const Dictionary* row);
    int day, showDay, multiple, vipMultiple;
    Ref<Array> reward, vipReward;
};

/// A level of the rewards for time online.
struct TimeExInfo {
    int level = 0;
    Ref<Array> reward;
};

/// All data of the snowball game in one record, with its prices.
struct SnowBallActivityInfo {
    void parse(const Dictionary* data);
    int refreshTime = 0, ballCount = 0, maxThrowCount = 0, todayThrowCount = 0;
    int goldCosts[10] = {}, expThresholds[10] = {};
};

}
