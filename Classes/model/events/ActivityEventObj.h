#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// An event in which players compete for a while, or one of its phases.
class ActivityEventObj : public Object {
public:
    enum PanelType { Score = 1, Offer = 2, MonsterSiege = 3, Notice = 4, Timeless = 5, Script = 6, CrossServer = 7 };
    using Phases = std::vector<Ref<ActivityEventObj>>;

    static ActivityEventObj* create(const Dictionary* data = nullptr);
    /// Takes every present key, and the rest of the event's table row.
    void parse(const Dictionary* data);
    /// As scripts read it.
    Dictionary* toDic() const;
    /// The phase that runs, counted from 1; after the last one, or between two, the last; 0 before the start.
    int getCurrentLevelActivity() const;
    /// That phase, or null.
    ActivityEventObj* getCurrentPhase() const;
    /// The rules by which the present phase counts points: "id|id|".
    std::string getEventIdString() const;
    static bool sortEventId(const std::string& a, const std::string& b);

    /// Rows with "reward", one for each place of `rewardRank`.
    Array* getReward() const { return m_rankRewards; }
    void setReward(Array* rewards) { m_rankRewards = rewards; }
    /// Rows with "score" and "reward".
    Array* getRewardOne() const { return m_stageRewards; }
    void setRewardOne(Array* rewards) { m_stageRewards = rewards; }
    const Phases& getChildEventList() const { return m_phases; }
    void setChildEventList(Phases phases) { m_phases = std::move(phases); }
    /// Rows with "id", "score", "rank", "name" and "abbr"; null until told.
    Array* getRankLst() const { return m_rankList; }
    void setRankLst(Array* places) { m_rankList = places; }
    /// For each past run such a list behind a row with "time"; null until told.
    Array* getRankLstData() const { return m_rankHistory; }
    void setRankLstData(Array* runs) { m_rankHistory = runs; }

    int startTime = 0, endTime = 0;
    std::string id, name, desc, descDia, desc_info, activityid, Advertise_pic, exchange, story, num;
    std::string events, edge, stage, staticReward, staticRank, rank_reward;
    int panelType = 0, scorePanel = 0, rank = 0, score = 0, nameId = 0, loopNum = 0, sort = 0;
    std::string rewardRank;  // the last place of each reward: "1|3|10|"
    std::string actIcon, actPopImage, actBgPic;

private:
    Ref<Array> m_rankRewards = Array::create(), m_stageRewards = Array::create(), m_rankList, m_rankHistory;
    Phases m_phases;
};

}
