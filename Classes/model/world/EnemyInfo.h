#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// A march heading for one of the player's tiles, as the watchtower reports it.
class EnemyInfo : public Object {
public:
    EnemyInfo() = default;
    /// Reads a row of the watchtower's list. A row without "name" contains only the attacker, the march id and the arrival time.
    explicit EnemyInfo(Dictionary* row);
    void setArrival(int time) { arrivalTime = arrivalSeconds = time; }

    std::string uuid;  // the attacker's user id
    std::string uid;   // the march's id
    std::string name, pointText;
    int point = 0;
    int type = 0;  // see MarchMethodType
    int level = 0;
    double arrivalTime = 0;  // world time
    int totalTroops = 0, power = 0, marchTime = 0;
    double createTime = 0;
    int arrivalSeconds = 0;
    std::string abbr, pic, teamId, allianceId;
    /// The constructor's row, for values that have no field here, such as "team". Null if the row had no "name".
    Ref<Dictionary> source;
    std::map<int, int> soldiers;  // soldier type → count
    std::map<std::string, int> generals;
    std::map<int, int> talents, sciences;
    std::vector<int> abilities;
    int monsterCount = 0;
    std::string monsterArmyInfo;
    int picVer = 0;
    int attPoint = 0;
    std::string attPointText;
    int defType = 0, defPoint = 0;
    std::string defPointText;
    bool hasIgnoredEnemy = false;

private:
    void readPlaces(const Dictionary* row);
    void readForces(const Dictionary* row);
};

}
