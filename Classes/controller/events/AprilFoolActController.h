/*
 * Keeps the state of one seasonal exchange: whether it is open, the level reached and the rows
 * with the prices.
 */
#pragma once

#include "Classes/model/events/SeasonalRecords.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Controller for the April Fool event. Unused in the game.
class AprilFoolActController : public Object {
public:
    static constexpr int itemId = itemIds::jestersBell;
    static AprilFoolActController* shared();
    // Resets the state but keeps the object, which shared never replaces.
    void purge();

    int getIsAprilFoolActOpen() const { return m_open; }
    void setIsAprilFoolActOpen(int open) { m_open = open; }
    int getRefreshTime() const { return m_refreshTime; }
    void setRefreshTime(int time) { m_refreshTime = time; }
    /// Returns −1 until the data has been loaded.
    int getLevel() const { return m_level; }

    void startExchangeData(const Outcome& outcome = {});
    void parseData(const Dictionary* answer);
    void exchangeReward(const Outcome& outcome = {});
    void exchangeRewardBack(const Dictionary* answer);

    // By level. exchangeReward looks up the level after the current one here, so without loaded
    // rows it sends a price of 0.
    std::map<int, AprilFoolInfo> rows;

private:
    void takeRows(const Dictionary* activity);
    int m_open = 0, m_refreshTime = 0, m_level = -1;
};

}
