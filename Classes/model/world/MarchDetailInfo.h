#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// The soldiers of one type in a march, and the player that sent them.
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

/// The troops of one march, as the troop information screen shows them.
struct MarchDetailInfo {
    static constexpr int leadersGroup = 1;

    /// Replaces `soldiers` and the fields whose keys the row contains.
    void setInfo(const Dictionary* row);

    std::string uid, uuid;
    int targetPointIndex = 0, marchState = 0, targetType = 0, marchType = 0, totalTroops = 0;
    double startStamp = 0, endStamp = 0;
    int actionMax = 0;
    std::string name, pic, level;
    /// The soldiers by group number, with a group for each sender. The group `leadersGroup` is for soldiers that are marked as "leader"; no
    /// present message marks any.
    std::map<int, std::vector<MarchSoldierDetail>> soldiers;
    std::vector<MarchGeneralDetail> generals;

private:
    void readSoldiers(const Dictionary* row);
    /// Adds the soldiers that one player has contributed, and returns their number.
    int addGroup(int group, const Dictionary* sender, const std::string& senderName);
};

}
