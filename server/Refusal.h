#pragma once

namespace server {

/// Why a request is refused: the id of the text that the client shows.
enum Refusal : int {
    Granted = 0,
    TooFewResources = 101,
    TooLittleGold = 102,
    NoFreeQueue = 103,
    NeedsOther = 104,
    NoSuchBuilding = 105,
    NoSuchPlot = 106,
    NoSuchItem = 107,
    HighestLevel = 108,
    JobEnded = 109,
    PriceChanged = 110,
    NotNow = 111,
    NameTaken = 112,
    NameUnfit = 113,

    // On the world map
    NoFreeMarch = 151,
    TooFewSoldiers = 152,
    TooLittleStamina = 153,
    TileIsTaken = 154,
    TargetIsGone = 155,
    TargetIsProtected = 156,
    MarchIsOver = 157,
    MarchesAreOut = 158,
    TooManyFavourites = 159,
};

}
