#pragma once

// Records of the seasonal events.

#include "Classes/Ext/rowsUnder.h"
#include "Classes/engine.h"

namespace game {

/// A level of the Christmas exchange.
struct SocksExInfo {
    explicit SocksExInfo(const Dictionary* row);
    int level, needNum;
    std::string rewardId;
    Ref<Array> reward;  // null if the row has no reward
};

/// A level of the April Fool exchange.
struct AprilFoolInfo {
    explicit AprilFoolInfo(const Dictionary* row);
    int level, needNum;
    std::string rewardId;
    Ref<Dictionary> reward;  // null if the row has no reward
};

/// The rewards for signing in at the port on one day. Unused in the game.
struct DailyRwdInfo {
    explicit DailyRwdInfo(const Dictionary* row);
    int day, showDay, multiple, vipMultiple;
    Ref<Array> reward, vipReward;
};

/// A reward that the port gives for time online. Unused in the game.
struct TimeExInfo {
    int level = 0;
    Ref<Array> reward;
};

/// The state of the snowball event. The game uses `ChristmasActController::snow` instead.
struct SnowBallActivityInfo {
    void parse(const Dictionary* data);
    int refreshTime = 0, ballCount = 0, maxThrowCount = 0, todayThrowCount = 0;
    int goldCosts[10] = {}, expThresholds[10] = {};
};

}
