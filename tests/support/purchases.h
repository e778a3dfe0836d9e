#pragma once

#include "Classes/net/operations.h"
#include "tests/support/FaultTrial.h"

namespace game {

/// Purchases that the client must send only once, even if the player repeats the taps.
inline const std::vector<SentRequest> purchases{
    {"DceBaseModify", op::city::Build, "BuildUpgradeViewOnPlot", {"Build"}},
    {"DceBaseModify", op::city::BuildAtOnce, "BuildListView", {"Build now", "at 290,299"}},
    {"DceBaseModify", op::city::BuildTrapsAtOnce, "ProductTrapView", {"Build now"}},
    {"DceBaseModify", op::city::Heal, "BuildingHospitalPopUpView", {"at 496,608", "at 496,462", "at 496,316", "Heal"}},
    {"DceBaseModify", op::city::HealAtOnce, "BuildingHospitalPopUpView", {"Heal now"}},
    {"DceBaseModify", op::city::OpenLand, "TileOpenView", {"Clear it"}},
    {"DceBaseModify", op::city::Research, "SciencePopupNewView", {"Research"}},
    {"DceBaseModify", op::city::ResearchAtOnce, "SciencePopupNewView", {"Research now", "at 290,299"}},
    {"DceBaseModify", op::city::SpeedUpWithGold, "MakingSoldierView", {"Speed up"}},
    {"DceBaseModify", op::city::TrainAtOnce, "ProductionSoldiersView", {"at 546,252", "at 140,45"}},
    {"DceBaseModify", op::city::Upgrade, "BuildUpgradeView", {"Upgrade", "OK"}},
    {"DceBaseModify", op::city::UpgradeAtOnce, "BuildUpgradeView", {"Upgrade now", "OK", "at 290,299"}},
    {"DceBuyItem", 1, "ToolCell", {"400", "Buy now"}},
    {"DceBuyItem", 1, "BatchBuyItemView", {"Buy now"}},
    {"DceBuyItem", 1, "UseCDToolView", {"Buy and use", "at 290,299"}},
};

/// Purchases that the client may send twice: the server refuses a second order while the queue works on the first one. Add purchases by
/// named command to this list, too: the local server answers them at once, so a second tap is a second purchase.
inline const std::vector<SentRequest> repeatablePurchases{
    {"DceBaseModify", op::city::BuildTraps, "ProductTrapView", {"at 546,340", "Build"}},
    {"DceBaseModify", op::city::Train, "ProductionSoldiersView", {"at 546,252", "Train"}},
};

}
