#pragma once

#include <string>
#include <vector>

#include "Classes/engine.h"

namespace game {

/// Another player's march in a war, or one that stands by in the player's city.
class YuanJunInfo : public Object {
public:
    explicit YuanJunInfo(const Dictionary* data);

    std::string name, uid, uuid, pic;  // `uuid` is the march's id
    int power = 0, num = 0;            // `num` soldiers
    int startTime = 0, arrivalTime = 0, marchState = -1, gridId = 0;
    bool isLeader = false;
    Ref<Array> soldiers;  // rows with "armyId" and "count"
};

/// A rally or an attack in which the player's alliance takes part.
class AllianceTeamInfo : public Object {
public:
    enum BattleType { Attack = 0, Attacked = 1, Rally = 2, RalliedAgainst = 3 };

    explicit AllianceTeamInfo(const Dictionary* data);
    bool isRally() const { return !teamId.empty(); }
    BattleType battleType() const;
    /// How many soldiers may still join.
    int room() const { return maxSoldiers - currSoldiers; }

    std::string marchId, teamId;  // `teamId` only for rallies
    std::string attackUid, attackName, attackPic, attackAName, attackAAbb;
    std::string targetUid, targetName, targetPic, targetAName, targetAAbbr;
    int attackId = 0, targetId = 0;  // tiles
    int targetType = 0, targetCityLevel = 1;
    bool mySide = false;  // the player's alliance attacks
    int waitTime = 0, createTime = 0, marchTime = 0, currSoldiers = 0, maxSoldiers = 0, reinfoceCount = 0, reinforceMax = 0;
    std::vector<Ref<YuanJunInfo>> member, reinforce;
};

}
