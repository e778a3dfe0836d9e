#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// An event in which players compete for a while, or one of its phases.
class ActivityEventObj : public Object {
public:
    explicit ActivityEventObj(const Dictionary* data) { parse(data); }
    /// Takes every present key, and the rest of the event's table row.
    void parse(const Dictionary* data);
    /// The phase that runs, counted from 1; after the last one, or between two, the last; 0 before the start.
    int getCurrentLevelActivity() const;
    /// The rules by which the present phase counts points: "id|id|".
    std::string getEventIdString() const;

    int startTime = 0, endTime = 0;
    std::string id, name, desc, descDia, desc_info, activityid, Advertise_pic, exchange, story, num;
    std::string events, edge, stage, staticReward, staticRank, rank_reward;
    int panelType = 0, scorePanel = 0, rank = 0, score = 0, nameId = 0, loopNum = 0, sort = 0;
    std::string rewardRank;  // the last place of each reward: "1|3|10|"
    std::string actIcon, actPopImage, actBgPic;
    /// Rows with "reward", one for each place of `rewardRank`; rows with "score" and "reward".
    Ref<Array> rankRewards = Array::create(), stageRewards = Array::create();
    /// Rows with "id", "score", "rank", "name" and "abbr"; for each past run such a list behind a row with "time".
    Ref<Array> rankList, rankHistory;
    std::vector<Ref<ActivityEventObj>> phases;
};

}
