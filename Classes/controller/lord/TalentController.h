#pragma once

#include <map>
#include <string>

#include "Classes/model/lord/TalentInfo.h"
#include "Classes/net/Outcome.h"

namespace game {

/// The lord's talents with their levels, and the points that raise them. Changes are told by "talentStatusChange".
class TalentController : public Object {
public:
    static TalentController* getInstance();

    /// Takes the levels under "talent".
    void initController(Dictionary* state);
    /// Counts the points anew.
    void makeEndowment();
    /// One level up, if a point is free. Whether the talent is open is the caller's question.
    void updateTalentLevel(int talentId);
    void saveTalentData();
    /// `goodsUid` is the item that pays; "" for gold.
    void reSetTalentData(const std::string& goodsUid, Outcome outcome = {});
    /// Null for an unknown one.
    TalentInfo* getInfoById(int talentId);
    void openTalentPanel() {}

    std::map<int, TalentInfo> talents;
    int freePoints = 0, totalPoints = 0;

private:
    TalentController();
};

}
