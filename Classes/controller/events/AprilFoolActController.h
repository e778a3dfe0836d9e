#pragma once

#include "Classes/model/events/SeasonalRecords.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/Outcome.h"

namespace game {

/// Controller for the April Fool event, in which the player exchanges the event's items for rewards, one level after the other. Unused in
/// the game.
class AprilFoolActController : public Object {
public:
    static constexpr int itemId = itemIds::jestersBell;
    static AprilFoolActController* shared();
    void purge();

    int getIsAprilFoolActOpen() const { return m_open; }
    void setIsAprilFoolActOpen(int open) { m_open = open; }
    int getRefreshTime() const { return m_refreshTime; }
    void setRefreshTime(int time) { m_refreshTime = time; }
    /// Returns the level that the player has reached in the event; −1 until the data has been loaded.
    int getLevel() const { return m_level; }

    void startExchangeData(const Outcome& outcome = {});
    void parseData(const Dictionary* answer);
    /// Exchanges items for the next level's reward. The items are removed when the server agrees.
    void exchangeReward(const Outcome& outcome = {});
    void exchangeRewardBack(const Dictionary* answer);

    std::map<int, AprilFoolInfo> rows;

private:
    void takeRows(const Dictionary* activity);
    int m_open = 0, m_refreshTime = 0, m_level = -1;
};

}
