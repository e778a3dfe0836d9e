#pragma once

#include <map>
#include <string>

#include "Classes/model/lord/TalentInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// The lord's talents. Unused in the game, which has skills instead.
class TalentController : public Object {
public:
    static TalentController* getInstance();

    void initController(Dictionary* state);
    /// Calculates the total and free points.
    void makeEndowment();
    /// Raises the talent by one level.
    void updateTalentLevel(int talentId);
    void saveTalentData();
    /// Resets all talents to level 0.
    void reSetTalentData(const std::string& goodsUid, Outcome outcome = {});
    /// Returns null if there is no talent with this id.
    TalentInfo* getInfoById(int talentId);
    void openTalentPanel() {}

    std::map<int, TalentInfo> talents;
    int freePoints = 0, totalPoints = 0;

private:
    TalentController();
};

}
