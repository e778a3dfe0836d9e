// What is bought costs what the screen says, in the game and at the server.

#include "tests/support/purchases.h"

namespace game {
namespace {

class Prices : public FaultTrial, public testing::WithParamInterface<SentRequest> {};

TEST_P(Prices, StandOnTheScreen) { EXPECT_EQ(wrongPricesOf(GetParam()), ""); }

INSTANTIATE_TEST_SUITE_P(, Prices, testing::ValuesIn(purchases), caseOfRequest);
INSTANTIATE_TEST_SUITE_P(Queued, Prices, testing::ValuesIn(queuedPurchases), caseOfRequest);

}
}
