// Checks that the game shows the price that the server deducts.

#include "server/Constants.h"
#include "tests/support/purchases.h"

namespace game {
namespace {

/// Raises the gold price for finishing a job at once, so that even a small error in a duration changes it.
const server::Constants dearTime("cd_gold", 1, "2");

class Prices : public FaultTrial, public testing::WithParamInterface<SentRequest> {
protected:
    void SetUp() override {
        prepare = [](server::PlayerState& lord) {
            giveBonuses(lord);
            lord.gold = 10000000;
        };
    }
};

/// Fixture in which the player has no resources or items, so that gold pays for everything.
class PricesWithEmptyStores : public Prices {
protected:
    void SetUp() override {
        prepare = [](server::PlayerState& lord) {
            constexpr int levelThatNeedsPlans = 7;
            giveBonuses(lord);
            lord.gold = 10000000;
            lord.resources = {};
            lord.items.clear();
            for (auto& [id, building] : lord.buildings) building.set_level(levelThatNeedsPlans);
        };
    }
};

TEST_P(Prices, MatchTheScreen) { EXPECT_EQ(wrongPricesOf(GetParam()), ""); }
TEST_P(PricesWithEmptyStores, MatchTheScreen) { EXPECT_EQ(wrongPricesOf(GetParam()), ""); }

const std::vector<SentRequest> atOnce{
    {"DceBaseModify", op::city::BuildTrapsAtOnce, "ProductTrapView", {"Build now"}},
    {"DceBaseModify", op::city::HealAtOnce, "BuildingHospitalPopUpView", {"Heal now"}},
    {"DceBaseModify", op::city::ResearchAtOnce, "SciencePopupNewView", {"Research now", "at 290,299"}},
    {"DceBaseModify", op::city::TrainAtOnce, "ProductionSoldiersView", {"at 546,252", "at 140,45"}},
    {"DceBaseModify", op::city::UpgradeAtOnce, "BuildUpgradeView", {"Upgrade now", "at 290,299"}},
};

INSTANTIATE_TEST_SUITE_P(, Prices, testing::ValuesIn(purchases), caseOfRequest);
INSTANTIATE_TEST_SUITE_P(Repeatable, Prices, testing::ValuesIn(repeatablePurchases), caseOfRequest);
INSTANTIATE_TEST_SUITE_P(, PricesWithEmptyStores, testing::ValuesIn(atOnce), caseOfRequest);

}
}
