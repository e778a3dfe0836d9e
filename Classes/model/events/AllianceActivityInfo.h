#pragma once

#include "Classes/engine.h"

namespace game {

/// State of the alliance's siege by monsters.
class AllianceActivityInfo : public Object {
public:
    /// Notification that is posted when new data has arrived.
    static constexpr const char* news = "siege.state.told";
    enum class Phase { NoData, Waiting, Paying, Open, Siege, Over };

    /// Reads the state from the server. Times whose keys are missing stay unchanged; all other missing values become 0.
    void parse(const Dictionary* data);
    Phase phaseAt(int time) const;
    /// The attacking monsters: rows with "monsterId" and "count".
    Array* getMonsterInfo() const { return m_monsters; }
    void setMonsterInfo(Array* monsters) { m_monsters = monsters; }

    // Server time in seconds; 0 if unknown
    int activityST = 0, activityET = 0, siegeST = 0, siegeET = 0, nextRoundTime = 0, rewardTime = 0;
    int round = 0, x = 0, y = 0, monsterId = 0, count = 0;
    int userKill = 0, userRank = 0, allKill = 0, allRank = 0, state = 0, userState = 0;

private:
    Ref<Array> m_monsters = Array::create();
};

}
