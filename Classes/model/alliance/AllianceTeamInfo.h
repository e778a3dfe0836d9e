#pragma once

#include <string>
#include <vector>

#include "Classes/model/alliance/YuanJunInfo.h"

namespace game {

/// A rally or an attack in which the player's alliance takes part.
class AllianceTeamInfo : public Object {
public:
    enum BattleType { Attack = 0, Attacked = 1, Rally = 2, RalliedAgainst = 3 };

    static AllianceTeamInfo* create();
    void parseInfo(const Dictionary* row);
    /// The flags of both sides.
    std::string getAttAlliancePic() const;
    std::string getTargetAlliancePic() const;
    /// How many soldiers may still join.
    int room() const { return maxSoldiers - currSoldiers; }

    std::string marchId, teamId;  // `teamId` only for rallies
    int type = 0, marchType = 0, battleType = Attack, monsterCount = 0;
    bool teamBattle = false;
    int mySide = 0;  // 1: the player's alliance attacks
    int waitTime = 0, createTime = 0, marchTime = 0, currSoldiers = 0, maxSoldiers = 0, reinfoceCount = 0, reinforceMax = 0;
    std::vector<Ref<YuanJunInfo>> member, reinforce;

    std::string attackUid, attackName, attackPic, attackAName, attackAAbb, attackAIcon;
    std::string targetUid, targetName, targetPic, targetAName, targetAAbbr, targetAIcon;
    int attackPicVer = 0, targetPicVer = 0;
    int attackId = 0, targetId = 0;  // tiles
    int targetType = 0, targetCityLevel = 0;

    // A fight for a territory
    std::string territoryFlag, territoryName, territoryPic, territoryAlAbbr;
    int territoryStat = 0, territoryCrashTime = 0, territoryLevel = 0;

private:
    void takeSides(const Dictionary* row);
    void takeTerritory(const Dictionary* row);
    void takeBattleType(const Dictionary* row);
};

}
