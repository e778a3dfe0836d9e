#pragma once

#include "Classes/engine.h"

namespace game {

/// Where the alliance stands in the monsters' siege.
class AllianceActivityInfo : public Object {
public:
    /// Posted when the server has told it anew.
    static constexpr const char* news = "siege.state.told";
    enum class Phase { NoData, Waiting, Paying, Open, Siege, Over };

    /// Times that are not told stay; all else starts from 0.
    void parse(const Dictionary* data);
    Phase phaseAt(int time) const;
    /// Rows with "monsterId" and "count".
    Array* getMonsterInfo() const { return m_monsters; }
    void setMonsterInfo(Array* monsters) { m_monsters = monsters; }

    // World time; 0 while not set
    int activityST = 0, activityET = 0, siegeST = 0, siegeET = 0, nextRoundTime = 0, rewardTime = 0;
    int round = 0, x = 0, y = 0, monsterId = 0, count = 0;
    int userKill = 0, userRank = 0, allKill = 0, allRank = 0, state = 0, userState = 0;

private:
    Ref<Array> m_monsters = Array::create();
};

}
