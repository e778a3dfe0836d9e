#pragma once

namespace server {

/// Why a request is refused: the id of the text that the client shows.
enum Refusal {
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
};

}
