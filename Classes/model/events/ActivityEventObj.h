#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// An event, or one of its phases.
class ActivityEventObj : public Object {
public:
    enum PanelType { Score = 1, Offer = 2, MonsterSiege = 3, Notice = 4, Timeless = 5, Script = 6, CrossServer = 7 };
    using Phases = std::vector<Ref<ActivityEventObj>>;

    static ActivityEventObj* create(const Dictionary* data = nullptr);
    /// Updates the fields whose keys are present; the others keep their values. The description, the rules and other fixed values always
    /// come from the event's table row.
    void parse(const Dictionary* data);
    /// Returns the event's fields as a table for Lua scripts.
    Dictionary* toDic() const;
    /// Returns the number of the current phase, counted from 1, or that of the last phase while no phase is running. Returns 0 if the event
    /// has not started or has no phases.
    int getCurrentLevelActivity() const;
    /// Null if `getCurrentLevelActivity()` is 0.
    ActivityEventObj* getCurrentPhase() const;
    /// Returns the ids of the rules by which the current phase counts points, as "id|id|".
    std::string getEventIdString() const;
    static bool sortEventId(const std::string& a, const std::string& b);

    /// The rewards for the final ranking: rows with "reward", the best ranks first. `rewardRank` contains the ranks.
    Array* getReward() const { return m_rankRewards; }
    void setReward(Array* rewards) { m_rankRewards = rewards; }
    /// Rewards for reaching a score: rows with "score" and "reward".
    Array* getRewardOne() const { return m_stageRewards; }
    void setRewardOne(Array* rewards) { m_stageRewards = rewards; }
    const Phases& getChildEventList() const { return m_phases; }
    void setChildEventList(Phases phases) { m_phases = std::move(phases); }
    /// The present ranking: rows with "id", "score", "rank", "name" and "abbr". May be null.
    Array* getRankLst() const { return m_rankList; }
    void setRankLst(Array* places) { m_rankList = places; }
    /// The rankings of previous runs. Each run has a list: a row with "time", then the ranking. Null until the server has sent them.
    Array* getRankLstData() const { return m_rankHistory; }
    void setRankLstData(Array* runs) { m_rankHistory = runs; }

    int startTime = 0, endTime = 0;
    std::string id, name, desc, descDia, desc_info, activityid, Advertise_pic, exchange, story, num;
    std::string events, edge, stage, staticReward, staticRank, rank_reward;
    int panelType = 0, scorePanel = 0, rank = 0, score = 0, nameId = 0, loopNum = 0, sort = 0;
    std::string rewardRank;  // for each reward, the last rank that gets it: "1|3|10|"
    std::string actIcon, actPopImage, actBgPic;

private:
    Ref<Array> m_rankRewards = Array::create(), m_stageRewards = Array::create(), m_rankList, m_rankHistory;
    Phases m_phases;
};

}
