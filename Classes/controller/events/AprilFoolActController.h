#pragma once

#include "Classes/model/events/SeasonalRecords.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/Outcome.h"

namespace game {

/// The April Fool event: its item is exchanged for rewards, level after level.
class AprilFoolActController : public Object {
public:
    static constexpr int itemId = itemIds::jestersBell;
    static AprilFoolActController* shared();
    void purge();

    int getIsAprilFoolActOpen() const { return m_open; }
    void setIsAprilFoolActOpen(int open) { m_open = open; }
    int getRefreshTime() const { return m_refreshTime; }
    void setRefreshTime(int time) { m_refreshTime = time; }
    /// −1 before any data.
    int getLevel() const { return m_level; }

    void startExchangeData(const Outcome& outcome = {});
    void parseData(const Dictionary* answer);
    /// Exchanges the next level; its price is paid when that is granted.
    void exchangeReward(const Outcome& outcome = {});
    void exchangeRewardBack(const Dictionary* answer);

    std::map<int, AprilFoolInfo> rows;

private:
    void takeRows(const Dictionary* activity);
    int m_open = 0, m_refreshTime = 0, m_level = -1;
};

}
