#pragma once

#include <string>
#include <vector>

#include "Classes/model/alliance/YuanJunInfo.h"

namespace game {

/// A rally or an attack that involves the player's alliance.
class AllianceTeamInfo : public Object {
public:
    enum BattleType { Attack = 0, Attacked = 1, Rally = 2, RalliedAgainst = 3 };

    static AllianceTeamInfo* create();
    void parseInfo(const Dictionary* row);
    /// Return the file names of the attacker's and the target's flag. Unused in the game.
    std::string getAttAlliancePic() const;
    std::string getTargetAlliancePic() const;
    /// Number of soldiers that may still join.
    int room() const { return maxSoldiers - currSoldiers; }

    std::string marchId, teamId;  // `teamId` is set only for rallies
    int type = 0, marchType = 0, battleType = Attack, monsterCount = 0;
    bool teamBattle = false;
    int mySide = 0;  // 1: the player's alliance attacks, 0: it is attacked
    int waitTime = 0, createTime = 0, marchTime = 0, currSoldiers = 0, maxSoldiers = 0, reinfoceCount = 0, reinforceMax = 0;
    std::vector<Ref<YuanJunInfo>> member, reinforce;

    std::string attackUid, attackName, attackPic, attackAName, attackAAbb, attackAIcon;
    std::string targetUid, targetName, targetPic, targetAName, targetAAbbr, targetAIcon;
    int attackPicVer = 0, targetPicVer = 0;
    int attackId = 0, targetId = 0;  // indexes of the attacker's and the target's tile
    int targetType = 0, targetCityLevel = 0;

    // For fights over a territory
    std::string territoryFlag, territoryName, territoryPic, territoryAlAbbr;
    int territoryStat = 0, territoryCrashTime = 0, territoryLevel = 0;

private:
    void takeSides(const Dictionary* row);
    void takeTerritory(const Dictionary* row);
    void takeBattleType(const Dictionary* row);
};

}
