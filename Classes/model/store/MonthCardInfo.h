#pragma once

#include <string>

#include "Classes/engine.h"

namespace game {

/// A card that the player buys, and that gives a reward each day for a number of days.
class MonthCardInfo : public Object {
public:
    explicit MonthCardInfo(Dictionary* data = nullptr) { setServerInfo(data); }
    void setServerInfo(Dictionary* data);

    const std::string& getItemId() const { return m_itemId; }
    int getTimes() const { return m_times; }
    bool getAccepted() const { return m_accepted; }
    int getCount() const { return m_count; }
    bool getBuy() const { return m_buy; }
    Array* getReward() const { return m_reward; }

    bool canReward() const { return m_buy && m_times < m_count; }
    bool isAlreadyReward() const { return canReward() && !m_accepted; }
    /// Counts a reward as taken. Returns false and ends the card if that was the last one.
    bool addTime();
    /// Starts a new day. Returns whether the card has a reward left.
    bool resetCard();
    void buyCard();

private:
    std::string m_itemId;
    int m_times = 0, m_count = 0;
    bool m_accepted = false, m_buy = false;
    Ref<Array> m_reward;
};

}
