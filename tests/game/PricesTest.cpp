// What is bought costs what the screen says, in the game and at the server.

#include "Classes/net/operations.h"
#include "tests/support/FaultTrial.h"
#include "tests/support/screenNames.h"

namespace game {
namespace {

const std::vector<SentRequest> purchases{
    {"DceBaseModify", op::city::Build, "BuildUpgradeViewOnPlot", {"Build"}},
    {"DceBaseModify", op::city::BuildAtOnce, "BuildListView", {"Build now", "at 290,299"}},
    {"DceBaseModify", op::city::BuildTraps, "ProductTrapView", {"at 546,340", "Build"}},
    {"DceBaseModify", op::city::BuildTrapsAtOnce, "ProductTrapView", {"Build now"}},
    {"DceBaseModify", op::city::Heal, "BuildingHospitalPopUpView", {"at 496,608", "at 496,462", "at 496,316", "Heal"}},
    {"DceBaseModify", op::city::HealAtOnce, "BuildingHospitalPopUpView", {"Heal now"}},
    {"DceBaseModify", op::city::OpenLand, "TileOpenView", {"Clear it"}},
    {"DceBaseModify", op::city::Research, "SciencePopupNewView", {"Research"}},
    {"DceBaseModify", op::city::ResearchAtOnce, "SciencePopupNewView", {"At once", "at 290,299"}},
    {"DceBaseModify", op::city::SpeedUpWithGold, "MakingSoldierView", {"Speed up"}},
    {"DceBaseModify", op::city::Train, "ProductionSoldiersView", {"at 546,252", "Train"}},
    {"DceBaseModify", op::city::TrainAtOnce, "ProductionSoldiersView", {"at 546,252", "at 140,45"}},
    {"DceBaseModify", op::city::Upgrade, "BuildUpgradeView", {"Upgrade", "OK"}},
    {"DceBaseModify", op::city::UpgradeAtOnce, "BuildUpgradeView", {"Upgrade now", "OK", "at 290,299"}},
    {"DceBuyItem", 1, "ToolCell", {"400", "Get"}},
    {"DceBuyItem", 1, "BatchBuyItemView", {"Get"}},
    {"DceBuyItem", 1, "UseCDToolView", {"Buy and use", "at 290,299"}},
};

class Prices : public FaultTrial, public testing::WithParamInterface<SentRequest> {};

TEST_P(Prices, StandOnTheScreen) { EXPECT_EQ(wrongPricesOf(GetParam()), ""); }

INSTANTIATE_TEST_SUITE_P(, Prices, testing::ValuesIn(purchases), [](const testing::TestParamInfo<SentRequest>& info) {
    return caseOfScreen({describe(info.param), info.index});
});

}
}
