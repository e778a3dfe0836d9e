// Checks that jobs and marches take as long on the server as the game shows.

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/city.h"
#include "Classes/view/popup/alliance/cooperation/AllianceResourceTradeView.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "engine/run/Clock.h"
#include "player/samples/SampleEntry.h"
#include "player/samples/ViewPrecondition.h"
#include "player/samples/sampleMembership.h"
#include "server/Constants.h"
#include "server/city/City.h"
#include "tests/support/FaultTrial.h"

namespace game {
namespace {

/// Makes marches ten times as long, so that even a small error changes their duration by some seconds.
const server::Constants slowMarches("world_march", 1, "4000");

// Reads the position of the player's own city, which is known only after the login. The entries
// below therefore call this from functions that run when the view is opened.
Node* marchTo(int tile, MarchMethodType method) {
    const int home = WorldController::getIndexByPoint(WorldController::getInstance()->cityPoint);
    return BattleView::create(home, tile, 0, 0, method, -1, "", 0);
}

// The map is sorted by distance, so its first entry is the nearest. Of two monsters at the same
// distance, the one found first stays. Without a monster the result is tile 0.
int nearestMonster() {
    std::map<double, int> found;
    for (const auto& [index, tile] : WorldController::getInstance()->tiles)
        if (tile.type == FieldMonsterTile) found.emplace(WorldController::getInstance()->getDistance(tile), index);
    return found.empty() ? 0 : found.begin()->second;
}

// Additional entries of the view table, for screens that the game opens only for a target on the map
const WorldViewEntry<BattleView> hunt("Hunt", [] { return marchTo(nearestMonster(), MethodBattle); });
// An index is the column plus the row times the width of the map. The two tiles are 363 rows apart
// and almost in the same column.
constexpr int cityByTheBlackLand = 552 + 1181 * WorldController::mapWidth, beyondTheBlackLand = 550 + 818 * WorldController::mapWidth;
const WorldViewEntry<BattleView> farAway("MarchThroughTheBlackLand", [] { return marchTo(beyondTheBlackLand, MethodBattle); });
const SampleEntry trade("Trade", [] { return AllianceResourceTradeView::create(TradePartner{"", "", sampleMembership::allysTile(), 6}); });
// Tied to the trade entry by its name, so both strings must stay equal.
const ViewPrecondition withAlly("Trade", sampleMembership::meetAlly);

class Times : public FaultTrial, public testing::WithParamInterface<SentRequest> {
protected:
    // With bonuses, a formula that leaves one out on either side gives a different duration.
    void SetUp() override { prepare = giveBonuses; }
};

class TimesByTheBlackLand : public Times {
protected:
    void SetUp() override {
        // Replaces the function of the base fixture, so it has to give the bonuses itself before
        // it moves the city.
        prepare = [](server::PlayerState& lord) {
            giveBonuses(lord);
            lord.gridId = cityByTheBlackLand;
        };
    }
};

// The result describes the difference and is empty if server and screen agree, so a failure prints
// the reason.
TEST_P(Times, MatchTheScreen) { EXPECT_EQ(wrongTimeOf(GetParam()), ""); }
TEST_P(TimesByTheBlackLand, MatchTheScreen) { EXPECT_EQ(wrongTimeOf(GetParam()), ""); }

// The third value names the view that sends the request. Hunt and Trade are the entries registered
// above, so a renamed entry must be changed here too. The steps in braces run in order, such as
// "Upgrade" and then "OK".
const std::vector<SentRequest> jobs{
    {"DceBaseModify", op::city::Build, "BuildUpgradeViewOnPlot", {"Build"}},
    {"DceBaseModify", op::city::Upgrade, "BuildUpgradeView", {"Upgrade", "OK"}},
    {"DceBaseModify", op::city::Train, "ProductionSoldiersView", {"at 546,252", "Train"}},
    {"DceBaseModify", op::city::BuildTraps, "ProductTrapView", {"at 546,340", "Build"}},
    {"DceBaseModify", op::city::Heal, "BuildingHospitalPopUpView", {"at 496,608", "at 496,462", "at 496,316", "Heal"}},
    {"DceBaseModify", op::city::Research, "SciencePopupNewView", {"Research"}},
    {"DceWorldOpt", op::world::StartMarch, "BattleView", {"March"}},
    {"DceWorldOpt", op::world::StartMarch, "Hunt", {"March"}},
    {"DceWorldOpt", op::world::StartMarch, "ScoutInfo", {"Scout"}},
    {"DceWorldOpt", op::world::StartMarch, "Trade", {"at 317,567", "at 440,54"}},
};
// Needs a city at another place, hence the separate list and fixture.
const std::vector<SentRequest> farMarches{{"DceWorldOpt", op::world::StartMarch, "MarchThroughTheBlackLand", {"March"}}};

// The prefix may be empty because the fixtures have different names.
INSTANTIATE_TEST_SUITE_P(, Times, testing::ValuesIn(jobs), caseOfRequest);
INSTANTIATE_TEST_SUITE_P(, TimesByTheBlackLand, testing::ValuesIn(farMarches), caseOfRequest);

using FreeEnd = GameStage;

TEST_F(FreeEnd, IsPossibleAsSoonAsItIsOffered) {
    constexpr int tooEarly = 10;
    ASSERT_TRUE(logIn());
    settle();
    ASSERT_TRUE(buildings()->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false));
    settle();
    const QueueInfo& job = *QueueController::find(QueueController::builders);
    // Asks the server's queue and not the client's, as the server decides whether the job may end.
    const auto isBusy = [this] { return server::City::isBusy(player().queues.at(QueueController::builders)); };
    // If a job ends in 600 seconds and the last 300 are free, this advances by 290. Then 310
    // seconds remain, ten too many.
    engine::clock::advance(job.updateTime - now() - data()->buildingFreeTime - tooEarly);
    request::speedUpForFree(job.qid);
    settle();
    EXPECT_TRUE(isBusy()) << "not yet offered";
    // Now exactly the free time remains, and the server must already accept the same request.
    engine::clock::advance(tooEarly);
    request::speedUpForFree(job.qid);
    settle();
    EXPECT_FALSE(isBusy());
}

}
}
