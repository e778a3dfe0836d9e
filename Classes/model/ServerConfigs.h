#pragma once

#include <map>
#include <string>
#include <vector>

namespace game {

// Constants that the server sends at log-in as arrays of numbers. The enums name the indexes of these arrays.

// Indexes of arrays in `GlobalData`. Each namespace has the name of its array
namespace allianceCost {
enum Place { Name = 0, Tag = 1, Flag = 2, Founding = 4, FreeFoundingLevel = 5, ReplacedLeader = 6 };
}
namespace allianceScienceParams {
enum Place { SecondsAsMember = 2, SecondsForOneGold = 3, LongestWait = 5 };
}
namespace goldmineParams {
enum Place { GoldForBinding = 1, HighestLevel = 3 };
}
namespace playerMaxParams {
enum Place { LordLevel = 0, BuildingLevel = 2, Flags = 3 };
}
namespace vipParams {
enum Place { DailyPoints = 0, DailyPointsWithoutVip = 1 };
}
namespace worldRallyParams {
enum Place { LowestLevel = 0, Members = 1, FirstWait = 2 };  // `FirstWait`: the first of four waiting times for a rally, in minutes
}

// In the structs below, each enum has the indexes of the array that follows it

/// Constants for generals.
struct GeneralConfig {
    int hero[4] = {};
    float heroK5 = 0;
    enum { Attack, Defence };
    float heroUp[4] = {};
    int heroMax = 0;
    enum { Places };
    int heroNumber[3] = {16, 3, 3};
    std::map<int, int> heroNumberList, fightNumbers, heroSkillPoints, heroAbilities;
    enum { FreeTimes = 2 };
    int flushHero[3] = {};
    float heroSoulstone[4] = {};
    float abilityCost[3] = {};
    /// Level of a general → number of abilities.
    std::map<int, int> abilityLevels;
    int firstRndGenFlag = 1;
};

/// Constants for the world map.
struct WorldConfig {
    enum { Pace, Farthest, BlackLandFactor };  // `Pace`: hundredths of a second per coordinate
    double march[6] = {};
    enum { ScoutPace, ScoutFactor };
    int scout[2] = {};
    enum { RepairPause = 1, RepairedPoints, ExtinguishingPrice };  // `RepairPause`: minutes between two repairs
    int fire1[4] = {};
    enum { BurnedPerHour, BurnedInRelicArea = 2 };
    int fire2[3] = {};
    /// Levels of monsters. The game does not use them.
    int pve[2] = {};
    int monsterCount = 0, monsterDecrement = 0, bossDecrement = 0;
    enum { RecoverySeconds, RecoveryPoints };
    int monsterInterval[2] = {};
    std::string city;
    std::map<int, int> pveNumbers;
    std::vector<int> worldmapTimes, worldmapMaps;
};

}
