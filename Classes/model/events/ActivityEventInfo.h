#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// The current event in which players collect points: its times, phases and rewards. No screen shows them: the
/// screens read `ActivityEventObj`.
class ActivityEventInfo : public Object {
public:
    void parse(const Dictionary* data);
    /// Unused in the game. Resets everything except the phase's title.
    void reset();
    Array* getRankReward() const { return m_rankReward; }
    void setRankReward(Array* rewards) { m_rankReward = rewards; }
    Array* getTotalRankReward() const { return m_totalRankReward; }
    void setTotalRankReward(Array* rewards) { m_totalRankReward = rewards; }

    int readyTime = 0, beginTime = 0, endTime = 0;  // seconds, in the device's time zone
    std::string id, events, target, reward;
    std::string phaseTitle;          // title of the phase that the player opened last
    int curPhase = 0, maxPhase = 0;  // number of the current phase, from 1; number of phases

private:
    Ref<Array> m_rankReward = Array::create(), m_totalRankReward = Array::create();
};

}
