#pragma once

// Operation codes. Some requests serve many operations, and their field `type` selects one. The replies repeat the code. In the same way,
// the field `type` of some pushes selects what has happened. The game and the local server share this file, so the namespace `op` is
// outside `game`.

/// Operation codes of `DceBaseModify`: requests about the player's city.
namespace op::city {
enum Code {
    Train = 1,
    TrainAtOnce = 2,
    CollectSoldiers = 4,
    DismissSoldiers = 5,
    DismissWounded = 6,
    Build = 11,
    BuildAtOnce = 12,
    ReportBuilt = 13,
    Upgrade = 14,
    UpgradeAtOnce = 15,
    Demolish = 16,
    Move = 17,
    Collect = 21,
    Boost = 22,
    OpenLand = 23,
    RentQueue = 24,
    AskForHelp = 31,
    SpeedUpForFree = 32,
    SpeedUpWithItem = 33,
    SpeedUpWithGold = 34,
    Cancel = 35,
    Research = 41,
    ResearchAtOnce = 42,
    Researched = 43,
    Heal = 51,
    HealAtOnce = 52,
    CollectHealed = 53,
    BuildTraps = 61,
    BuildTrapsAtOnce = 62,
    CollectTraps = 63,
    DismissTraps = 64,
    ListWishes = 71,
    Wish = 72,
    ListBuildings = 81,
    SaveGuideStep = 82,
};
}

/// Operation codes of `DcePlayerModify`: requests about the player's lord.
namespace op::player {
enum Code {
    Rename = 1,
    ChangePortrait = 2,
    CheckName = 4,
    TakeLevelReward = 21,
    SaveTalent = 31,
    ResetTalents = 32,
    ListStatuses = 41,
    SwitchNotice = 62,
};
}

/// Operation codes of `DceWorldOpt`: requests about the world map.
namespace op::world {
enum Code {
    Enter = 1,
    Leave = 2,
    Look = 3,
    TileDetails = 4,
    Rebuild = 5,
    StartMarch = 21,
    MarchDetails = 22,
    Recall = 23,
    RecallForGold = 24,
    RecallWithItem = 25,
    SpeedUp = 26,
    ScoutingCost = 27,
    ListMarches = 28,
    RoomForGuards = 29,
    IgnoreMarch = 30,
    MoveWithItem = 41,
    MoveForGold = 42,
    EmigrateWithItem = 43,
    EmigrateForGold = 44,
    ListFavourites = 51,
    AddFavourite = 52,
    RemoveFavourite = 53,
    ChangeFavourite = 54,
    PutOutFire = 61,
    Repair = 62,
    AllianceCities = 71,
    ThroneBattles = 82,
    PastKings = 83,
    ThroneGarrison = 84,
    ListOfficers = 86,
};
}

/// Codes of `DseWorldPush`: news from the world map.
namespace op::worldNews {
enum Code {
    MarchChanged = 1,
    MarchSpedUp = 2,
    MarchRecalled = 3,
    MarchWon = 5,
    MarchLost = 6,
    RallySpedUp = 22,
    WarCountChanged = 23,
    EnemiesSeen = 31,
    CityMoved = 41,
    TileChanged = 42,
    CityDestroyed = 43,
    GatheringSpeedChanged = 55,
    StaminaChanged = 61,
};
}

/// Operation codes of `DceAllianceOpt`: requests about alliances.
namespace op::alliance {
enum Code {
    State = 1,
    List = 2,
    Search = 3,
    Members = 4,
    Log = 5,
    Found = 11,
    CheckName = 12,
    CheckTag = 13,
    Leave = 14,
    Dissolve = 15,
    ChangeSettings = 16,
    Expel = 17,
    Join = 21,
    Withdraw = 22,
    AcceptApplicant = 23,
    RefuseApplicant = 24,
    Applicants = 25,
    Invite = 26,
    AcceptInvitation = 28,
    RefuseInvitation = 29,
    RecommendLords = 31,
    SearchLords = 32,
    ChangeRank = 42,
    HandOver = 43,
    ReplaceLeader = 44,
    InviteToMove = 45,
    RefuseToMove = 48,
    ListHelp = 51,
    HelpOne = 52,
    HelpAll = 53,
    ListBlocked = 61,
    Block = 62,
    Unblock = 63,
    MayPost = 64,
    Post = 65,
    ReadBoard = 66,
    ListWars = 71,
    DismissRally = 73,
    SendMemberHome = 74,
    ListResults = 75,
    ListGuards = 76,
    SendGuardHome = 77,
};
}

/// Codes of `DseAlliancePush`: news about the player's alliance.
namespace op::allianceNews {
enum Code {
    Joined = 1,
    SentAway = 2,
    Dissolved = 3,
    Changed = 4,
    HasNews = 5,
    HelpAsked = 11,
    HelpGiven = 12,
    NewLeader = 21,
};
}

/// Operation codes of `DceMailOpt`: requests about mails.
namespace op::mail {
enum Code {
    Write = 1,
    WriteToAlliance = 2,
    List = 11,
    Read = 12,
    OpenAllianceConversation = 13,
    OpenConversation = 14,
    ReadShared = 15,
    Save = 21,
    Unsave = 22,
    MarkRead = 23,
    MarkGroupRead = 24,
    TakeReward = 25,
    Delete = 31,
    DeleteGroup = 32,
};
}

/// Operation codes of `DceGMMail`: questions to the game masters.
namespace op::support {
enum Code {
    List = 1,
    Ask = 2,
    Read = 3,
};
}

/// Operation codes of `DceActivityRank`: requests about timed events.
namespace op::events {
enum Code { List = 1, Details = 2, History = 3 };
}
