#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Soldiers of one kind, and who has sent them.
struct MarchSoldierDetail {
    std::string armyId;
    int count = 0;
    std::string name;
    bool leader = false;
    std::string monsterId;
};

struct MarchGeneralDetail {
    std::string genId;
    int level = 0;
};

/// The troops of one march, as the troop information shows them.
struct MarchDetailInfo {
    static constexpr int leadersGroup = 1;

    /// Takes every present key.
    void setInfo(const Dictionary* row);

    std::string uid, uuid;
    int targetPointIndex = 0, marchState = 0, targetType = 0, marchType = 0, totalTroops = 0;
    double startStamp = 0, endStamp = 0;
    int actionMax = 0;
    std::string name, pic, level;
    /// After the leader's, a group for each member and then one for the march's own soldiers.
    std::map<int, std::vector<MarchSoldierDetail>> soldiers;
    std::vector<MarchGeneralDetail> generals;

private:
    void readSoldiers(const Dictionary* row);
    /// Returns how many the sender has brought.
    int addGroup(int group, const Dictionary* sender, const std::string& senderName);
};

}
