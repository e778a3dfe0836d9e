/*
 * Plays a city's building jobs against a local server: each test sends protobuf requests, moves
 * the game clock by hand and compares the replies with the stored player. The tests build messages
 * with request(), add the fields a case needs and pass them to ask(), which sends them through
 * CityClient. Expected numbers such as 1750 wood or 5000 gold rest on the state CityClient starts
 * with, so a change there shifts them. Steps within a test build on each other, since a queue
 * stays busy until its job ends or is cancelled.
 */
#include "Classes/model/city/cityTypes.h"
#include "Classes/net/operations.h"
#include "DceBaseModify.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseBaseModify.pb.h"
#include "DseInit.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/city/City.h"
#include "server/world/OwnCity.h"
#include "server/worldTime.h"
#include "tests/support/CityClient.h"

using namespace server;

namespace {
constexpr int builders = 20000;

class CityJobs : public CityClient {
protected:
    // Zero stands for "no building" or "no queue". Inside the body the local message hides the
    // method of the same name.
    DceBaseModify request(int type, int building = 0, int queue = 0) {
        DceBaseModify request;
        request.set_type(type);
        request.set_bldid(building);
        request.set_queueid(queue);
        return request;
    }
    // This overload hides the template of the base class, hence the qualified call. A wrong type
    // in the reply is recorded without ending the test, so the caller still gets the reply.
    DseBaseModify ask(const DceBaseModify& request) {
        const auto reply = CityClient::ask<DseBaseModify>(request);
        EXPECT_EQ(request.type(), reply.type());
        return reply;
    }
};
}

TEST_F(CityJobs, UpgradeCostsResourcesAndGivesPower) {
    const int farm = buildingOn(102);
    const auto before = player();
    const DseBaseModify reply = ask(request(14, farm, builders));
    ASSERT_EQ(Granted, reply.ret());
    EXPECT_EQ(builders, reply.queue().id());
    EXPECT_EQ(102, reply.queue().bldpos());
    // The reply gives the end as a point in time, so the start must be subtracted to get the
    // duration.
    const int seconds = reply.queue().updatetm() - int(startTime);
    EXPECT_GT(seconds, 60);
    EXPECT_EQ(reply.queue().updatetm(), reply.building().updatetime());
    EXPECT_EQ(before.resources[0] - 1750, reply.res(0));
    // The plot is a different one but the queue is the same, and the farm still occupies it.
    EXPECT_EQ(NoFreeQueue, ask(request(14, buildingOn(103), builders)).ret());

    // Checks the boundary: one second before the end the level is still 4, and the next second
    // allows the job to be collected.
    engine::clock::advance(seconds - 1);
    EXPECT_EQ(4, levelOn(102));
    engine::clock::advance(1);
    EXPECT_EQ(Granted, ask(request(13, farm, builders)).ret());
    EXPECT_EQ(5, levelOn(102));
    EXPECT_GT(player().buildingPower(), before.buildingPower());
    EXPECT_EQ(0, player().queues[builders].itemid());
}

TEST_F(CityJobs, RepliesContainOnlyTheirOperationsFields) {
    const int farm = buildingOn(102);
    // Shows that an upgrade's reply does carry a queue, which gives the missing queue in the next
    // reply its meaning.
    ASSERT_TRUE(ask(request(14, farm, builders)).has_queue());
    const DseBaseModify collected = ask(request(21, farm));
    EXPECT_TRUE(collected.has_building() && collected.res_size());
    EXPECT_FALSE(collected.has_queue() || collected.money_size());
    // The debug string lists just the fields that are set, so any extra field would break the
    // equality.
    EXPECT_EQ("type: 82 ret: 0", ask(request(82)).ShortDebugString());
}

TEST_F(CityJobs, RefusalsChangeNothing) {
    auto build = [&](int type, int plot, int queue = builders, int gold = 0) {
        DceBaseModify made = request(11, 0, queue);
        made.set_bldtype(type);
        made.set_pos(plot);
        made.set_gold(gold);
        return made;
    };
    // One gold is less than this job costs, so the server must answer with a changed price instead
    // of taking it.
    auto finishForLittle = request(15, buildingOn(102), 32767);
    finishForLittle.set_gold(1);
    auto speedUp = request(34, 0, builders);
    speedUp.set_gold(1000);
    auto strangeItem = request(22, buildingOn(102));
    strangeItem.set_itemid(200028);
    // Each row differs from a workable request in one respect. Type 413000 on plot 109 is granted
    // in the cancelling test, so plots 100, 4, 110 and -5 fail for their position and queue 77 for
    // the queue. No job runs here, hence JobEnded for speeding up or cancelling.
    const std::pair<DceBaseModify, int> cases[] = {
        {request(14, 99, builders), NoSuchBuilding},
        {request(14, buildingOn(100), builders), NeedsOther},
        {request(14, buildingOn(102), 21000), NoFreeQueue},
        {finishForLittle, PriceChanged},
        {build(413000, 109, 77), NoFreeQueue},
        {build(413000, 100), NoSuchPlot},
        {build(413000, 4), NoSuchPlot},
        {build(413000, 110), NoSuchPlot},
        {build(413000, -5), NoSuchPlot},
        {build(423000, 11), HighestLevel},
        {build(429000, 7), NeedsOther},
        {build(413003, 109), NoSuchBuilding},
        {build(0, 109), NoSuchBuilding},
        {request(21, buildingOn(0)), NoSuchBuilding},
        {strangeItem, NoSuchItem},
        {speedUp, JobEnded},
        {request(35, 0, builders), JobEnded},
        {request(16, buildingOn(0), builders), NotNow},
        {request(999), NotNow},
    };
    // Comparing the serialized state before and after all refusals covers every field that
    // fillInit writes.
    DseInit before, after;
    player().fillInit(before);
    for (const auto& [made, refusal] : cases) EXPECT_EQ(refusal, ask(made).ret()) << made.ShortDebugString();
    player().fillInit(after);
    EXPECT_EQ(before.SerializeAsString(), after.SerializeAsString());

    // Must follow the comparison, because emptying the resources is itself a change. The request
    // is the one granted in the first test, so only the lack of resources can refuse it.
    servers.game().changePlayer(LocalServers::uid, [](PlayerState& poor) { poor.resources = {}; });
    EXPECT_EQ(TooFewResources, ask(request(14, buildingOn(102), builders)).ret());
}

TEST_F(CityJobs, GoldAndItemsShortenJobs) {
    ASSERT_EQ(Granted, ask(request(14, buildingOn(0), builders)).ret());
    auto withItem = request(33, 0, builders);
    withItem.set_itemid(200203);
    const int end = player().queues[builders].updatetm();
    EXPECT_EQ(end - 3600, ask(withItem).queue().updatetm());
    EXPECT_EQ(4, player().items[200203]);
    // The item took off an hour but the job still runs, so it can't be collected yet.
    EXPECT_EQ(NotNow, ask(request(32, 0, builders)).ret());

    auto withGold = request(34, 0, builders);
    // The gold in the request is the price the player agreed to: 5 is too little, while 500 is
    // enough and the server may charge less.
    withGold.set_gold(5);
    EXPECT_EQ(PriceChanged, ask(withGold).ret());
    withGold.set_gold(500);
    // Kept so that the same unfinished job can be bought a second time below.
    const PlayerState before = player();
    const DseBaseModify reply = ask(withGold);
    EXPECT_EQ(Granted, reply.ret());
    const int price = 5000 - reply.money(0);
    EXPECT_GT(price, 0);
    EXPECT_LE(price, 500);
    EXPECT_EQ(6, levelOn(0));
    // If the price has risen slightly since the player agreed to it, the server takes the agreed price.
    servers.game().changePlayer(LocalServers::uid, [&](PlayerState& state) { state = before; });
    // With a price of 120, for example, an offer of 119 is accepted and leaves 4881. A large gap,
    // like the 5 above, is refused.
    withGold.set_gold(price - 1);
    EXPECT_EQ(5000 - (price - 1), ask(withGold).money(0));
}

TEST_F(CityJobs, CancelledBuildingReturnsHalfItsPrice) {
    DceBaseModify build = request(11, 0, builders);
    build.set_bldtype(413000);
    build.set_pos(109);
    const auto wood = player().resources[0];
    const DseBaseModify reply = ask(build);
    ASSERT_EQ(Granted, reply.ret());
    // A building under construction already exists, at level 0.
    EXPECT_EQ(0, reply.building().level());
    EXPECT_EQ(Granted, ask(request(35, 0, builders)).ret());
    EXPECT_EQ(0, buildingOn(109));
    // The net loss is 75, which is half of a price of 150.
    EXPECT_EQ(wood - 75, player().resources[0]);

    // Sending the same message again works only if cancelling freed both the plot and the queue.
    ask(build);
    engine::clock::advance(5);
    EXPECT_EQ(1, levelOn(109));
    // Uses the same queue without a type 13 request in between, so the finished construction must
    // have released it by itself.
    EXPECT_EQ(Granted, ask(request(16, buildingOn(109), builders)).ret());
    engine::clock::advance(60);
    EXPECT_EQ(0, buildingOn(109));
}

TEST_F(CityJobs, OutputGrowsWithTimeAndABoostDoublesIt) {
    const int farm = buildingOn(100);
    // Empties the store first, so that the amounts below cover just the time advanced.
    ask(request(21, farm));
    auto collected = [&] {
        const auto before = player().resources[1];
        const DseBaseModify reply = ask(request(21, farm));
        EXPECT_EQ(0, reply.building().store());
        return reply.res(1) - before;
    };
    engine::clock::advance(1800);
    // 600 in half an hour is 1200 an hour; with the boost the same time gives 1200.
    EXPECT_EQ(600, collected());
    auto boost = request(22, farm);
    boost.set_itemid(200027);
    ASSERT_EQ(Granted, ask(boost).ret());
    engine::clock::advance(1800);
    EXPECT_EQ(1200, collected());
    // A million seconds at 1200 an hour would give about 333000, so 12000 shows that the store has
    // a limit, equal to ten hours of plain output.
    engine::clock::advance(1e6);
    EXPECT_EQ(12000, collected());
}

TEST_F(CityJobs, FirstSoldiersCauseNoUpkeepForThePast) {
    PlayerState lord = player();
    const std::int64_t food = lord.resources[1] = 1000000;
    // Takes the army out and leaves none, so the first settle covers a whole day without soldiers.
    // It must still move fedUntil forward, or the second settle would charge the returned army for
    // that day.
    const auto army = std::exchange(lord.army, {});
    lord.fedUntil -= 86400;
    City::settle(lord);
    lord.army = army;
    City::settle(lord);
    EXPECT_EQ(food, lord.resources[1]);
}

TEST_F(CityJobs, BuildingsSwapPlacesWithTheirJobs) {
    ASSERT_EQ(Granted, ask(request(14, buildingOn(9), builders)).ret());
    // Ids are read before the move because they stay with the buildings while the plots change.
    const int range = buildingOn(9), stable = buildingOn(8);
    DceBaseModify move = request(17, range);
    move.set_pos(8);
    EXPECT_EQ(Granted, ask(move).ret());
    EXPECT_EQ(range, buildingOn(8));
    EXPECT_EQ(stable, buildingOn(9));
    EXPECT_EQ(8, player().queues[builders].bldpos());
    EXPECT_EQ(1, player().items[200032]);
}

TEST_F(CityJobs, RepairsKeepUpWithRaids) {
    getReady();
    const auto askWorld = [this](int operation) {
        DceWorldOpt request;
        request.set_type(operation);
        return CityClient::ask<DseWorldOpt>(request).ret();
    };
    for (const int level : {6, 10}) {
        // Each round starts without a shield and with 100 free soldiers per army entry, so that
        // raids can do damage at both levels.
        servers.game().changePlayer(LocalServers::uid, [level](PlayerState& lord) {
            dropShield(lord);
            for (auto& [id, building] : lord.buildings)
                if (building.type() == game::FUN_BUILD_CASTLE || building.type() == game::FUN_BUILD_WALL) building.set_level(level);
            for (auto& [id, army] : lord.army) army.set_free(100);
        });
        // Mails from the first round remain, so the second needs its own starting count.
        const int battles = int(player().mails.size());
        // Makes 144 steps of five minutes, each entering the world before repairing.
        for (int time = 0; time < 12 * hour; time += 5 * minute) {
            engine::clock::advance(5 * minute);
            askWorld(op::world::Enter);
            askWorld(op::world::Repair);
        }
        // Without new battle mails the check of gridId would prove nothing.
        EXPECT_GT(player().mails.size(), battles);
        EXPECT_NE(player().gridId, 0) << level;
    }
}
