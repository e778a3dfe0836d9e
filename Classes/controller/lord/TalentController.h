#pragma once

#include <map>
#include <string>

#include "Classes/model/lord/TalentInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// The lord's talents and the points for raising them. Unused in the game, which has skills instead.
class TalentController : public Object {
public:
    static TalentController* getInstance();

    /// Reads the levels in "talent".
    void initController(Dictionary* state);
    /// Calculates the total and free points.
    void makeEndowment();
    /// Raises the talent by one level, if a point is free and the talent is not at its highest level. The caller must check that the talent
    /// is unlocked.
    void updateTalentLevel(int talentId);
    void saveTalentData();
    /// Resets all talents to level 0, so that their points are free again. `goodsUid` is the item that pays for this; "" pays with gold.
    void reSetTalentData(const std::string& goodsUid, Outcome outcome = {});
    /// Returns the talent with this id; null if there is none.
    TalentInfo* getInfoById(int talentId);
    void openTalentPanel() {}

    std::map<int, TalentInfo> talents;
    int freePoints = 0, totalPoints = 0;

private:
    TalentController();
};

}
