#pragma once

/// Ids of the bonuses that research, offices, VIP, skills, territory and items give. The tables and the server use the same ids. The unit
/// is per cent unless a comment names another one. The game and the local server share this file, so the namespace is outside `game`.
namespace effects {

enum Effect {
    // Battle: the ids 10, 11 and 12 raise the attack, defence and health of all soldiers. Infantry, cavalry, archers and siege engines also
    // have three bonuses of their own; see `strengthsOfArm`
    Strength = 10,

    TrapRoom = 60,  // number of traps
    TrapRoomPercent = 61,
    TrapDiscount = 62,
    FirstTrapArmDiscount = 71,

    MarchSizePercent = 100,
    MarchSize = 101,  // number of soldiers
    Marches = 102,    // number of marches in addition to the first
    MarchSpeed = 103,
    HuntSpeed = 107,

    // Output and gathering: the bonuses that apply to a resource are added up and raise the amount. The `...Factor` bonuses then raise the
    // result
    Output = 200,
    OutputFactor = 201,
    FoodOutput = 202,
    WoodOutput = 203,
    IronOutput = 204,
    StoneOutput = 205,
    CommonOutput = 206,  // applies to all resources except stone
    FoodOutputFactor = 207,
    WoodOutputFactor = 208,
    IronOutputFactor = 209,
    StoneOutputFactor = 210,
    Gathering = 211,
    GatheringFactor = 212,
    FoodGathering = 213,
    WoodGathering = 214,
    IronGathering = 215,
    StoneGathering = 216,
    CommonGathering = 217,
    SafeAmount = 221,  // amount of each resource that the warehouse protects
    SafePercent = 222,
    Load = 223,

    BuildingSpeed = 300,
    ResearchSpeed = 301,
    TrainingSpeed = 310,
    FirstArmTrainingSpeed = 311,
    UpkeepDiscount = 316,
    TrainingDiscount = 317,
    SoldierLevel = 318,  // the highest unlocked level of soldiers
    TrapLevel = 319,     // the highest unlocked level of traps
    Beds = 320,          // number of soldiers
    BedsPercent = 321,
    HealingSpeed = 323,
    HealingDiscount = 324,
    TrapSpeed = 330,
    PeaceShield = 340,  // has a duration but no value
    WallDefence = 344,  // points
    WallDefencePercent = 345,
    Builders = 350,  // 100 for each additional building queue
    StaminaRecovery = 402,

    AllianceMembers = 500,  // number of members
    SavedPerHelp = 502,     // seconds
    TradeTax = 503,         // percentage points, subtracted from the tax
    TradeLoad = 504,        // amount of resources
    AlliedTroops = 505,     // number of soldiers
    RallyMembers = 506,     // number of members
};

/// The distance between the ids of battle bonuses: to get the id for arm N (1 infantry, 2 cavalry, 3 archers, 4 siege engines), add N times
/// this to the id for all soldiers.
constexpr int strengthsOfArm = 4;

}
