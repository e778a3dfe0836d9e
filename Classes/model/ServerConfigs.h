#pragma once

#include <map>
#include <string>
#include <vector>

namespace game {

// Constants that the server sends at log-in, named for their sets there.

/// Of generals.
struct GeneralConfig {
    int hero[4] = {};
    float heroK5 = 0;
    float heroUp[4] = {};
    int heroMax = 0;
    int heroNumber[3] = {16, 3, 3};
    std::map<int, int> heroNumberList, fightNumbers, heroSkillPoints, heroAbilities;
    int flushHero[3] = {};
    float heroSoulstone[4] = {};
    float abilityCost[3] = {};
    /// Value → level.
    std::map<int, int> abilityLevels;
    int firstRndGenFlag = 1;
};

/// Of the world map.
struct WorldConfig {
    double march[6] = {};
    int scout[2] = {}, fire1[4] = {}, fire2[3] = {};
    /// The first and the highest level of monsters.
    int pve[2] = {};
    int monsterCount = 0, monsterDecrement = 0, bossDecrement = 0;
    int monsterInterval[2] = {};
    std::string city;
    std::map<int, int> pveNumbers;
    std::vector<int> worldmapTimes, worldmapMaps;
};

}
