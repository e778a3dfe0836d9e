/*
 * Tests construction, upgrades, demolition, speed-ups, land, harvesting and moving of buildings,
 * with a client and a local game server running in one process. The client applies a job before
 * the server has answered, so most tests start a job, let the server accept, refuse, delay or drop
 * the request, and then compare both sides. Between these steps settle() lets outstanding traffic
 * finish, while cityTick() makes the client act on jobs that have ended. The order of the two
 * matters: a check made before settle() sees the client's own prediction, a check made after it
 * sees the state corrected by the server.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/net/request/troops.h"
#include "Classes/receive/account/InitDataParse.h"
#include "engine/device/Shell.h"
#include "server/Refusal.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

// The last three digits of a building's id are its plot, so farm stands on plot 102 and gets
// another id when it moves.
constexpr int farm = 413000102, builders = 20000;
constexpr int hourItem = 200203, fiveMinutesItem = 200201;

// The fixture logs in for each test and offers short accessors that read the client's current
// state at every call. Store a value in a local before an action if the test must compare it
// afterwards.
class BuildingJobs : public GameStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(logIn());
        // Wait for the items, which arrive after the rest of the log-in state.
        settle();
    }

    FunBuildInfo& building(int id) { return buildings->getFunbuildById(id); }
    int amount(ResourceType type) { return data()->resourceInfo.amount(type); }
    int gold() { return data()->playerInfo.gold; }
    int count(int item) { return items()->getToolInfoById(item).getCNT(); }
    QueueInfo& queue() { return *QueueController::find(builders); }
    int now() { return data()->getWorldTime(); }

    /// Advances the time until the job has ended, on the client and on the server.
    void waitFor(int id) {
        // One second is added so that the clock passes the end instead of just reaching it: a job
        // that ends in 100 seconds advances the clock by 101. The end is read from the client's
        // building at each call, so a second call follows an end that the server has corrected
        // meanwhile.
        engine::clock::advance(building(id).updateTime - now() + 1);
        cityTick();
    }
    /// Advances the city by one tick and records what it shows.
    void cityTick() {
        // Turns are appended in the order in which the city reports them and are not cleared
        // between ticks, so a test can compare its whole history. Turn::Nothing is dropped,
        // because otherwise the number of ticks would influence the result.
        buildings->advance([this](int id, Turn turn) {
            if (turn != Turn::Nothing) shown.emplace_back(id, turn);
        });
    }
    /// Compares the client's city with the server's.
    void expectSameCity() {
        // Taking one copy of the server's state means that the comparisons below all refer to the
        // same moment.
        const server::PlayerState there = player();
        // Both maps go from building id to level. The server's id is derived from type and plot,
        // so a building on the wrong plot, a missing one and a surplus one all make the maps
        // differ, as a wrong level does.
        std::map<int, int> here, levels;
        for (const auto& [id, each] : data()->buildingList) here[id] = each.level;
        for (const auto& [id, each] : there.buildings) levels[FunBuildController::getBuildKey(each.type(), each.pos())] = each.level();
        EXPECT_EQ(here, levels);
        for (int type = 0; type < 5; ++type)
            EXPECT_EQ(amount(static_cast<ResourceType>(type)), there.resources[static_cast<std::size_t>(type)]) << type;
        EXPECT_EQ(gold(), there.gold);
        EXPECT_EQ(data()->playerInfo.buildingPower, there.buildingPower());
        // On the server an item id of 0 marks a free queue.
        EXPECT_EQ(queue().isFree(), there.queues.at(builders).itemid() == 0);
        for (int item : {hourItem, fiveMinutesItem}) EXPECT_EQ(count(item), there.items.at(item));
    }

    FunBuildController* buildings = FunBuildController::getInstance();
    std::vector<std::pair<int, Turn>> shown;
};

TEST_F(BuildingJobs, AnUpgradeIsPaidAtOnceAndCompletesInTime) {
    // The job is calculated before the start, because its costs are needed below and the upgrade
    // changes the building it is calculated from.
    const BuildingJob job = buildings->upgradeJob(farm);
    ASSERT_TRUE(job.withResources.isPossible) << job.withResources.why;
    const int level = building(farm).level, wood = amount(ResourceType::Wood);
    const double power = data()->playerInfo.buildingPower;

    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    EXPECT_EQ(building(farm).state, BUILD_STATE_UPGRADING);
    // This relies on wood being the last entry in the job's list of resources.
    EXPECT_EQ(amount(ResourceType::Wood), wood - job.resources.back().needed);
    // The queue stores the id of its building as decimal text, here "413000102".
    EXPECT_EQ(queue().key, std::to_string(farm));
    // The only team is busy, so a job for another building finds no queue.
    EXPECT_EQ(buildings->upgradeJob(400000000).queueId, QueueController::none);
    EXPECT_FALSE(buildings->startUpFunBuild(413000107, 1, true)) << "gold for missing resources does not replace a busy builder";
    settle();
    expectSameCity();

    // Refuse the first request to end the job, as a server whose clock is behind does. The client must repeat the request.
    servers.game().refuseNext("DceBaseModify", server::NotNow, 13);
    waitFor(farm);
    EXPECT_EQ(building(farm).level, level + 1);
    EXPECT_EQ(building(farm).para1, buildings->getFunbuildById(413000100).para1);
    EXPECT_GT(data()->playerInfo.buildingPower, power);
    settle();
    expectSameCity();
}

// The cases run one after another in the same city. Each must restore it completely, or the next
// one starts from a wrong state and fails as well.
TEST_F(BuildingJobs, ARefusedJobRestoresEverythingInOneFrame) {
    const struct {
        const char* name;
        int operation;
        // The start is a function so that prices such as goldAtOnce are calculated when the case
        // runs, not when the table is built.
        std::function<bool()> start;
    } cases[] = {
        {"upgrade", 14, [&] { return buildings->startUpFunBuild(farm, 0, false); }},
        {"bought upgrade", 15, [&] { return buildings->startUpFunBuild(farm, buildings->upgradeJob(farm).goldAtOnce, false); }},
        {"construction", 11, [&] { return buildings->startOpenFunBuild(FUN_BUILD_FOOD, 109, 0, false); }},
        {"demolition", 16, [&] { return buildings->startDestroyBuild(farm); }},
        {"land", 23, [&] { return buildings->startOpenTile(9993, 0); }},
    };
    // These values are read once for all cases, because a refused job must lead back to exactly
    // this state.
    const int wood = amount(ResourceType::Wood), level = building(farm).level;
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        servers.game().refuseNext("DceBaseModify", server::NotNow, each.operation);
        ASSERT_TRUE(each.start());
        // The refused job leaves no trace that the player can see: nothing spent, nothing built.
        ASSERT_TRUE(eventually([&] { return !buildings->isJobRequested && amount(ResourceType::Wood) == wood; }));
        // No settle() comes between the wait and these checks. They therefore see the city as it
        // is when the wood has returned, and a level or queue restored later than the wood would
        // be noticed.
        EXPECT_EQ(building(farm).level, level);
        EXPECT_TRUE(building(farm).isStanding());
        EXPECT_FALSE(buildings->isExistBuildByTypeLv(FUN_BUILD_FOOD, 9));
        EXPECT_TRUE(queue().isFree());
        settle();
        cityTick();
        // The second comparison, after all traffic and a tick, shows that neither a later answer
        // nor the city's own progress brings the refused job back.
        expectSameCity();
        EXPECT_EQ(building(farm).state, BUILD_STATE_NORMAL);
    }
}

// Both the upgrade and the list request that follows its refusal are refused, which leaves the
// client without a current list until the player acts again.
TEST_F(BuildingJobs, AfterARefusalTheBuildingListIsRequestedAgain) {
    constexpr int list = 81;
    servers.game().refuseNext("DceBaseModify", server::NotNow, 14);
    servers.game().refuseNext("DceBaseModify", server::NotNow, list);
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    const int asked = servers.game().requestCount("DceBaseModify", list);
    // The expected count is the same in both rounds: if asked is 1, it is 2 after the first
    // collection and still 2 after the second. The first action repeats the list request, and once
    // that has succeeded the next action must not send another.
    for (int action = 0; action < 2; ++action) {
        ASSERT_TRUE(buildings->startGetFunBuildProduct(413000100));
        settle();
        EXPECT_EQ(servers.game().requestCount("DceBaseModify", list), asked + 1);
    }
}

TEST_F(BuildingJobs, AJobFollowsTheServersLongerDuration) {
    const int level = building(farm).level;
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    // The server's end moves back by an hour without the client being told, so the client still
    // expects the old end.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        ExQueue& job = there.queues.at(builders);
        job.set_updatetm(job.updatetm() + 3600);
    });
    // The first round reaches the client's old end: the level has grown by 0 and the builders are
    // still busy. By then the client has learned the later end, so waitFor() in the second round
    // covers the added hour and the level has grown by 1.
    for (const int grown : {0, 1}) {
        waitFor(farm);
        settle();
        seconds(2);
        EXPECT_EQ(building(farm).level, level + grown);
        EXPECT_EQ(queue().isFree(), grown == 1);
    }
}

// A speed-up is applied to an upgrade that the server has not answered yet. When the upgrade is
// refused, the speed-up loses its basis, so the item must come back too, which expectSameCity()
// checks through the item counts.
TEST_F(BuildingJobs, ARefusedJobAlsoRevertsTheJobsBasedOnIt) {
    servers.game().refuseNext("DceBaseModify", server::NotNow, 14);
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    // The upgrade is still unanswered, so even a purchase of the same level must be rejected by
    // the client.
    EXPECT_FALSE(buildings->startUpFunBuild(farm, buildings->upgradeJob(farm).goldAtOnce, false)) << "a second tap";
    ASSERT_TRUE(buildings->costCD(farm, std::to_string(fiveMinutesItem), 0));
    settle();
    cityTick();
    EXPECT_EQ(building(farm).state, BUILD_STATE_NORMAL);
    expectSameCity();
}

// The job can be completed in two ways here, by the free speed-up and by its time running out.
// Together they may raise the building by one level only.
TEST_F(BuildingJobs, FinishingForFreeAtTheLastMomentRaisesOneLevel) {
    const int level = building(farm).level;
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    // The clock is advanced without waitFor(), because that would also tick the city and complete
    // the job before the speed-up is requested.
    engine::clock::advance(building(farm).updateTime - now() + 1);
    settle();
    ASSERT_TRUE(buildings->costCD(farm, "", 0));
    settle();
    cityTick();
    settle();
    EXPECT_EQ(building(farm).level, level + 1);
    EXPECT_TRUE(queue().isFree());
}

TEST_F(BuildingJobs, DeviceNotificationsCoverRunningJobs) {
    std::set<int> planned;
    // The set mirrors what the device has scheduled: the first value of both calls is the
    // notification's id, which for a building job is the id of its queue.
    Shell::setWatcher([&](const std::string&, const std::string& method, const std::vector<ShellValue>& values) {
        if (method == "pushNotification") planned.insert(std::get<std::int32_t>(values[0]));
        if (method == "cancelNotification") planned.erase(std::get<std::int32_t>(values[0]));
    });
    const auto isAnnounced = [&] { return planned.count(builders) == 1; };
    // Gold is set on both sides, since a difference would make the server's view of the price
    // differ from the client's.
    data()->playerInfo.gold = 50000;
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.gold = 50000; });
    ASSERT_TRUE(buildings->startUpFunBuild(FUN_BUILD_CASTLE_ID, 0, false));
    settle();
    EXPECT_TRUE(isAnnounced());

    // Clearing the set imitates a second device on which nothing has been scheduled yet.
    planned.clear();
    NetManager::getInstance()->ReConnect();
    // Wait for the log-in to start before waiting for its end. Otherwise the second wait could
    // succeed at once, before the reconnect has begun.
    ASSERT_TRUE(eventually(&InitDataParse::isRunning));
    ASSERT_TRUE(eventually([] { return !InitDataParse::isRunning(); }));
    EXPECT_TRUE(isAnnounced()) << "each device on which the player logs in announces the job";

    servers.game().refuseNext("DceBaseModify", server::NotNow, 34);
    ASSERT_TRUE(buildings->costCD(FUN_BUILD_CASTLE_ID, "", 1000));
    // The notification disappears with the purchase, before the answer. The refusal must therefore
    // schedule it again, while the accepted purchase below leaves it cancelled.
    EXPECT_FALSE(isAnnounced());
    settle();
    EXPECT_TRUE(isAnnounced());
    ASSERT_TRUE(buildings->costCD(FUN_BUILD_CASTLE_ID, "", 1000));
    settle();
    EXPECT_FALSE(isAnnounced());
    // The watcher refers to the local set, so it is removed before the set ceases to exist.
    Shell::setWatcher(nullptr);
}

TEST_F(BuildingJobs, AJobWithALostAnswerAppearsAfterTheNextLogIn) {
    const int wood = amount(ResourceType::Wood);
    // The server carries out the upgrade but closes the connection instead of answering. The
    // client cannot know the outcome, so it takes the job back until the next log-in shows it.
    servers.game().closeInsteadOfAnswering("DceBaseModify", 14);
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    ASSERT_TRUE(eventually([&] { return !NetManager::getInstance()->isConnected(); }));
    frames();
    EXPECT_EQ(amount(ResourceType::Wood), wood);
    EXPECT_TRUE(building(farm).isStanding());
    EXPECT_TRUE(queue().isFree());

    // The flag is still set from the first log-in. Without this reset the wait below would end
    // before the new log-in has delivered anything.
    data()->isInitFinish = false;
    NetManager::getInstance()->setAutoConnect(true);
    ASSERT_TRUE(eventually([] { return data()->isInitFinish; }));
    EXPECT_EQ(building(farm).state, BUILD_STATE_UPGRADING);
    settle();
    expectSameCity();
}

// The job ends while the client waits for the log-in data. Its end could be noticed both by the
// city's tick and from the arriving state, yet it must be reported to the server only once.
TEST_F(BuildingJobs, JobsThatEndDuringASlowLogInEndOnce) {
    constexpr int research = 700100, militia = 107000, secondsLeft = 5, slowAnswer = 10;
    const int level = building(farm).level;
    const struct {
        const char* name;
        int queueType, report;
        std::function<void()> start;
    } cases[] = {
        {"upgrade", QUEUE_BUILDING, op::city::ReportBuilt, [&] { buildings->startUpFunBuild(farm, 0, false); }},
        {"research", QUEUE_RESEARCH, op::city::Researched, [&] { game::research()->doResearchScience(research, 0); }},
        {"healing", QUEUE_HEALING, op::city::CollectHealed,
         [&] {
             request::healWounded({{militia, 10}}, 0, request::Finish::InTime);
         }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        each.start();
        settle();
        const QueueInfo* job = QueueController::find(queues()->getMinTimeQidByType(each.queueType, ""));
        ASSERT_TRUE(job);
        // This leaves five seconds of the job: with 100 seconds to go, the clock advances by 95.
        // The log-in answer takes ten seconds, so the job ends in the middle of the wait.
        engine::clock::advance(job->updateTime - now() - secondsLeft);
        settle();
        const int logIns = servers.game().requestCount("DceInit");
        servers.game().answerLate("DceInit", slowAnswer);
        NetManager::getInstance()->ReConnect();
        ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > logIns; }));
        // Twenty seconds with a tick in each cover the job's end after about five seconds, the
        // answer after about ten and some time in which a second report could follow.
        for (int second = 0; second < 2 * slowAnswer; ++second) {
            seconds(1);
            cityTick();
        }
        settle();
        EXPECT_EQ(servers.game().requestCount("DceBaseModify", each.report), 1);
        EXPECT_EQ(queues()->getMinTimeQidByType(each.queueType, ""), QueueController::none);
    }
    // The list covers all three cases. Research and healing add no turn, and the upgrade appears
    // once.
    EXPECT_EQ(shown, (std::vector<std::pair<int, Turn>>{{farm, Turn::Raised}}));
    EXPECT_EQ(building(farm).level, level + 1);
}

TEST_F(BuildingJobs, ARefusedSpeedUpReturnsItemsAndGold) {
    const int castle = FUN_BUILD_CASTLE_ID;
    ASSERT_TRUE(buildings->startUpFunBuild(castle, 0, false));
    settle();
    const double end = building(castle).updateTime;
    const int held = count(hourItem);

    servers.game().refuseNext("DceBaseModify", server::NotNow, 33);
    ASSERT_TRUE(buildings->costCD(castle, std::to_string(hourItem), 0));
    // The hour is deducted before the answer arrives, so the refusal has to restore both the item
    // and the old end.
    EXPECT_EQ(building(castle).updateTime, end - 3600);
    ASSERT_TRUE(eventually([&] { return count(hourItem) == held; }));
    EXPECT_EQ(building(castle).updateTime, end);
    settle();

    const QueueInfo& job = *QueueController::find(QueueController::builders);
    // The length must stay constant although the end moves, so the start has to move by the same
    // amount. With 600 of 7200 seconds done, an hour's speed-up gives 4200 of 7200, not 600 of
    // 3600.
    const int whole = job.updateTime - job.startTime;
    ASSERT_TRUE(buildings->costCD(castle, std::to_string(hourItem), 0));
    EXPECT_EQ(job.updateTime - job.startTime, whole) << "the progress bar must count the saved time as done";
    settle();
    EXPECT_EQ(job.updateTime - job.startTime, whole);
    EXPECT_EQ(building(castle).updateTime, end - 3600);
    EXPECT_EQ(building(castle).state, BUILD_STATE_UPGRADING);
    expectSameCity();

    servers.game().refuseNext("DceBaseModify", server::PriceChanged, 34);
    // The accepted item has already taken an hour off, so the price is calculated for the rest: if
    // end was 10000 seconds away, for 6400 seconds.
    const int price = CCCommonUtils::getGoldByTime(static_cast<int>(end) - 3600 - now(), 1), level = building(castle).level;
    ASSERT_TRUE(buildings->costCD(castle, "", price));
    // Until the server's refusal arrives, the client shows the new level.
    cityTick();
    EXPECT_EQ(building(castle).level, level + 1);
    settle();
    EXPECT_EQ(building(castle).level, level);
    EXPECT_EQ(building(castle).state, BUILD_STATE_UPGRADING);
    expectSameCity();

    ASSERT_TRUE(buildings->costCD(castle, "", price));
    cityTick();
    settle();
    EXPECT_EQ(building(castle).level, level + 1);
    expectSameCity();
}

TEST_F(BuildingJobs, ARetriedSpeedUpSurvivesAnOlderBuildingList) {
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    const int level = building(farm).level;
    // The remaining time is set to the limit for free completion in the building, in its queue and
    // on the server, so that both sides allow the speed-up.
    building(farm).updateTime = queue().updateTime = now() + data()->buildingFreeTime;
    servers.game().changePlayer(server::LocalServers::uid, [&](server::PlayerState& there) {
        there.queues.at(builders).set_updatetm(now() + data()->buildingFreeTime);
    });
    servers.game().refuseNext("DceBaseModify", server::NotNow, op::city::SpeedUpForFree);
    // The refused speed-up and its repetition each request the building list: delay both replies.
    for (const double seconds : {0.3, 0.6}) servers.game().answerLate("DceBaseModify", seconds, op::city::ListBuildings);
    ASSERT_TRUE(buildings->costCD(farm, "", 0));
    // The second attempt starts once the flag is set, before settle() lets the delayed building
    // lists arrive. Those lists may describe the upgrade as unfinished and must not undo the
    // repeated speed-up.
    ASSERT_TRUE(eventually([&] { return building(farm).awaitingServer; }));
    ASSERT_TRUE(buildings->costCD(farm, "", 0));
    // Let the building list arrive before the city's next tick.
    settle();
    cityTick();
    EXPECT_EQ(building(farm).level, level + 1);
    EXPECT_EQ(building(farm).state, BUILD_STATE_NORMAL);
    expectSameCity();
}

TEST_F(BuildingJobs, ACancelledJobIsPartlyRefunded) {
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    // The wood is read after the price has been paid, so any refund shows as an increase.
    const int wood = amount(ResourceType::Wood);
    queues()->startCancelQueue(builders);
    settle();
    EXPECT_GT(amount(ResourceType::Wood), wood);
    EXPECT_EQ(building(farm).state, BUILD_STATE_CANCEL);
    expectSameCity();

    // A cancelled construction differs from a cancelled upgrade, because there is no earlier level
    // to return to. The comparison of the building maps shows whether client and server agree
    // about the plot.
    ASSERT_TRUE(buildings->startOpenFunBuild(FUN_BUILD_FOOD, 109, 0, false));
    settle();
    queues()->startCancelQueue(builders);
    settle();
    cityTick();
    expectSameCity();
}

TEST_F(BuildingJobs, ACancelledUpgradeDoesNotLockResearch) {
    const auto countOpen = [] {
        const auto& researches = data()->scienceInfo.items;
        return std::count_if(researches.begin(), researches.end(), [](const auto& each) { return each.second.CanResearch(); });
    };
    const auto open = countOpen();
    // Without this check the test would also pass if no research were open at all, since 0 equals
    // 0.
    ASSERT_GT(open, 0);
    const int college = buildings->getMaxLvBuildByType(FUN_BUILD_COLLEGE);
    ASSERT_TRUE(buildings->startUpFunBuild(college, 0, false));
    settle();
    queues()->startCancelQueue(builders);
    settle();
    // No tick has run since the cancellation, so the college is still in its transitional state
    // when the researches are counted again.
    EXPECT_EQ(building(college).state, BUILD_STATE_CANCEL);
    EXPECT_EQ(countOpen(), open);
}

TEST_F(BuildingJobs, AJobThatEndsBeforeItsAnswerFreesTheBuilders) {
    constexpr int smallFarm = 413000107;
    // The upgrade must be shorter than the free time, so that it can be finished for nothing
    // directly after its start.
    ASSERT_LT(buildings->upgradeJob(smallFarm).seconds, data()->buildingFreeTime);
    ASSERT_TRUE(buildings->startUpFunBuild(smallFarm, 0, false));
    // There is deliberately no settle() after the start: the job is finished on the client before
    // the server has answered that it began.
    ASSERT_TRUE(buildings->costCD(smallFarm, "", 0));
    cityTick();
    settle();
    expectSameCity();

    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    queues()->startCancelQueue(builders);
    // The speed-up follows the cancellation without a pause, so the server receives two requests
    // about the same job. The test asks only that both sides agree in the end.
    ASSERT_TRUE(buildings->costCD(farm, std::to_string(fiveMinutesItem), 0));
    settle();
    cityTick();
    expectSameCity();
}

TEST_F(BuildingJobs, BuildersStayBusyUntilADemolitionIsAnswered) {
    servers.game().answerLate("DceBaseModify", 3, op::city::Demolish);
    ASSERT_TRUE(buildings->startDestroyBuild(farm));
    seconds(1);
    cityTick();
    // One second has passed and the answer takes three, so the demolition is unconfirmed but
    // already occupies the builders.
    EXPECT_FALSE(buildings->startOpenFunBuild(FUN_BUILD_FOOD, 109, 0, false));
    seconds(3);
    settle();
    cityTick();
    // The answer confirms the demolition but does not end it. The builders become free only after
    // its full duration, which waitFor() covers.
    EXPECT_FALSE(queue().isFree());
    waitFor(farm);
    settle();
    cityTick();
    expectSameCity();
}

TEST_F(BuildingJobs, LateAnswersLeaveTheCityAsOnTheServer) {
    constexpr int late = 3600;
    const int newFarm = FunBuildController::getBuildKey(FUN_BUILD_FOOD, 109),
              newMill = FunBuildController::getBuildKey(FUN_BUILD_WOOD, 108);
    // The start is answered first, so only the cancellation is late. The result is true so that
    // the function can be chained after a start with &&.
    const auto stop = [&] {
        settle();
        queues()->startCancelQueue(builders);
        return true;
    };
    // The operation names the request whose answer is delayed, which for the stopped jobs is the
    // cancellation and not the start. The order matters, because the cases share one city: the
    // last one demolishes the mill that the bought construction has built.
    const struct {
        const char* name;
        int operation, id;
        std::function<bool()> start;
    } cases[] = {
        {"stopped construction", op::city::Cancel, newFarm,
         [&] { return buildings->startOpenFunBuild(FUN_BUILD_FOOD, 109, 0, false) && stop(); }},
        {"stopped upgrade", op::city::Cancel, farm, [&] { return buildings->startUpFunBuild(farm, 0, false) && stop(); }},
        {"construction", op::city::Build, newFarm, [&] { return buildings->startOpenFunBuild(FUN_BUILD_FOOD, 109, 0, false); }},
        {"bought construction", op::city::BuildAtOnce, newMill,
         [&] { return buildings->startOpenFunBuild(FUN_BUILD_WOOD, 108, buildings->constructionJob(FUN_BUILD_WOOD).goldAtOnce, false); }},
        {"bought upgrade", op::city::UpgradeAtOnce, farm,
         [&] { return buildings->startUpFunBuild(farm, buildings->upgradeJob(farm).goldAtOnce, false); }},
        {"stopped demolition", op::city::Cancel, newMill, [&] { return buildings->startDestroyBuild(newMill) && stop(); }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        servers.game().answerLate("DceBaseModify", late, each.operation);
        ASSERT_TRUE(each.start());
        settle();
        // The client passes the job's end while the answer is still outstanding. Only the later
        // advance by an hour makes the answer due, so it describes a moment that the client has
        // already left behind.
        waitFor(each.id);
        settle();
        cityTick();
        engine::clock::advance(late);
        for (int second = 0; second < 2; ++second) {
            seconds(1);
            settle();
            cityTick();
        }
        // Send a request about the city before the comparison, because the server updates its resources only then.
        buildings->startGetFunBuildProduct(farm);
        settle();
        expectSameCity();
    }
}

TEST_F(BuildingJobs, AnEmptyListFromTheServerTakesNothingAway) {
    // The flag marks the farm as waiting for news from the server. An empty list must not be taken
    // as the news that the building is gone.
    building(farm).awaitingServer = true;
    buildings->retSetData(rowOf({{"building", Array::create()}}));
    cityTick();
    expectSameCity();
}

TEST_F(BuildingJobs, AFreePlotTakesABuilding) {
    const int inTime = FunBuildController::getBuildKey(FUN_BUILD_FOOD, 109), atOnce = FunBuildController::getBuildKey(FUN_BUILD_WOOD, 108);
    ASSERT_TRUE(buildings->startOpenFunBuild(FUN_BUILD_FOOD, 109, 0, false));
    // The construction has only been requested at this point. The building gets its uuid after the
    // server's answer.
    EXPECT_EQ(building(inTime).state, BUILD_STATE_CREATE_ASKED);
    cityTick();
    settle();
    EXPECT_FALSE(building(inTime).uuid.empty());
    waitFor(inTime);
    EXPECT_EQ(building(inTime).level, 1);

    ASSERT_TRUE(buildings->startOpenFunBuild(FUN_BUILD_WOOD, 108, buildings->constructionJob(FUN_BUILD_WOOD).goldAtOnce, false));
    settle();
    cityTick();
    EXPECT_EQ(building(atOnce).level, 1);
    settle();
    expectSameCity();

    ASSERT_TRUE(buildings->startDestroyBuild(atOnce));
    cityTick();
    // A building under demolition keeps its level and its place until the job has ended. After
    // that, the plot reports building id 0.
    EXPECT_EQ(building(atOnce).level, 1);
    settle();
    waitFor(atOnce);
    EXPECT_EQ(buildings->getBuildIdByPos(108), 0);
    // A construction that takes time is shown as ordered and then as built, whereas a bought one
    // appears as built directly. A demolition likewise has two turns, its start and the
    // disappearance.
    const std::vector<std::pair<int, Turn>> turns{
        {inTime, Turn::Ordered}, {inTime, Turn::Built}, {atOnce, Turn::Built}, {atOnce, Turn::Demolished}, {atOnce, Turn::Gone}};
    EXPECT_EQ(shown, turns);
    settle();
    expectSameCity();
}

TEST_F(BuildingJobs, OutputIsCollectedAndBoosted) {
    const int held = amount(ResourceType::Food), output = buildings->getOutPut(farm, true);
    ASSERT_GT(output, 0);
    // Collect twice, as a double tap does before the reply arrives.
    for (int tap = 0; tap < 2; ++tap) buildings->startGetFunBuildProduct(farm);
    settle();
    EXPECT_EQ(servers.game().requestCount("DceBaseModify", op::city::Collect), 1);
    EXPECT_EQ(amount(ResourceType::Food), held + output);
    EXPECT_EQ(buildings->getOutPut(farm, true), 0);
    expectSameCity();
}

TEST_F(BuildingJobs, StoneStaysEqualOnClientAndServer) {
    const int quarry = buildings->getMaxLvBuildByType(FUN_BUILD_STONE);
    // A failed assertion leaves only this function, not the test that calls it. The function must
    // also return nothing, because the ASSERT macros require that.
    const auto comeBack = [this] {
        NetManager::getInstance()->ReConnect();
        ASSERT_TRUE(eventually(&InitDataParse::isRunning));
        ASSERT_TRUE(eventually([] { return !InitDataParse::isRunning(); }));
    };
    // The effects accumulate: the log-in and the long absence happen to a quarry that has already
    // been boosted and whose upgrade has been started.
    const struct {
        const char* name;
        std::function<void()> happens;
    } cases[] = {
        {"a boost", [&] { buildings->boostOutput(quarry, 0); }},
        {"an upgrade", [&] { EXPECT_TRUE(buildings->startUpFunBuild(quarry, 0, false)); }},
        {"a log-in", comeBack},
        {"an absence of weeks", [&] { engine::clock::advance(20 * secondsPerDay), comeBack(); }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        each.happens();
        settle();
        const int before = amount(ResourceType::Stone);
        for (int i = 0; i < 12; ++i) {
            frames(1, 290);
            cityTick();
            // Run several frames, because the client handles one push per frame.
            frames(10, 1);
            ASSERT_EQ(amount(ResourceType::Stone), player().resources[3]);
        }
        // Stone must really have grown in the meantime. Otherwise two amounts that stand still
        // would pass the comparison above.
        EXPECT_GT(amount(ResourceType::Stone), before + 80);
    }
}

TEST_F(BuildingJobs, CollectedOutputSurvivesALogInBeingApplied) {
    NetManager::getInstance()->ReConnect();
    ASSERT_TRUE(eventually(&InitDataParse::isRunning));
    // The output is collected while the log-in is still being processed. State from the log-in
    // must not bring the collected output back.
    ASSERT_TRUE(buildings->startGetFunBuildProduct(farm));
    ASSERT_TRUE(eventually([] { return !InitDataParse::isRunning(); }));
    settle();
    EXPECT_EQ(buildings->getOutPut(farm, true), 0);
    expectSameCity();
}

TEST_F(BuildingJobs, LandOpensWithItsPlots) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.gold = 50000; });
    data()->playerInfo.gold = 50000;
    EXPECT_EQ(buildings->tiles[105].state, TILE_OPEN) << "open since log-in";
    EXPECT_EQ(buildings->tiles[110].state, TILE_LOCKED);
    EXPECT_FALSE(buildings->startOpenTile(9994, 1)) << "the castle is too small";
    // The price covers exactly the missing resources, which the gold set above can pay for. Plot
    // 110 belongs to this land and opens with it.
    ASSERT_TRUE(buildings->startOpenTile(9993, buildings->landJob(9993).goldForMissing));
    settle();
    EXPECT_EQ(buildings->tiles[110].state, TILE_OPEN);
    EXPECT_EQ(buildings->bigTiles[9993].state, TILE_OPEN);
    expectSameCity();
}

TEST_F(BuildingJobs, TheListAfterAReconnectReplacesTheBuildings) {
    // The client is given two errors, a wrong level and a building unknown to the server. Adding
    // to the map with [] creates the entry, and the list after the log-in must remove it again.
    buildings->getFunbuildById(farm).level = 9;
    data()->buildingList[413000109].itemId = 413000109;
    data()->isInitFinish = false;
    NetManager::getInstance()->ReConnect();
    ASSERT_TRUE(eventually([] { return data()->isInitFinish; }));
    settle();
    cityTick();
    expectSameCity();
}

TEST_F(BuildingJobs, ASecondTeamOfBuildersIsRented) {
    constexpr int second = QueueController::secondBuilders;
    const int span = buildings->constants.rentSeconds, price = QueueController::rentPrice(span), held = gold();
    // Rent is charged for whole spans, and a started one counts in full: one second more than a
    // span costs twice the price.
    EXPECT_EQ(QueueController::rentPrice(span + 1), 2 * price);
    data()->effectValues[350] = 100;
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    EXPECT_EQ(buildings->upgradeJob(FUN_BUILD_CASTLE_ID).queueId, QueueController::none);

    servers.game().refuseNext("DceBaseModify", server::NotNow, 24);
    queues()->rentQueue(second, span);
    settle();
    EXPECT_EQ(gold(), held);
    queues()->rentQueue(second, span);
    settle();
    EXPECT_EQ(gold(), held - price);
    // With the first team still at work on the farm, the castle's upgrade can only be given to the
    // rented team.
    EXPECT_EQ(buildings->upgradeJob(FUN_BUILD_CASTLE_ID).queueId, second);
    expectSameCity();
}

TEST_F(BuildingJobs, CitizensMentionIdleBuildings) {
    // One call returns a single tip, so many calls are needed to collect the possible ones in a
    // set.
    const auto heard = [&] {
        std::set<std::string> tips;
        for (int i = 0; i < 100; ++i) tips.insert(buildings->getTalkTips());
        return tips;
    };
    const std::set<std::string> smallTalk = {lang(texts::fineDayForMarket), lang(texts::brotherBuiltTheWall),
                                             lang(texts::kingSleepsInArmour)};
    // Every queue is made busy, with a key and an end in the future, so that no idle building can
    // be mentioned.
    for (auto& [qid, each] : data()->queueList) {
        each.key = "1";
        each.updateTime = now() + 1000;
    }
    EXPECT_EQ(heard(), smallTalk);
    queues()->startFinishQueue(20109);
    // As soon as something is idle, the small talk must disappear completely instead of being
    // mixed with the hint.
    for (const std::string& tip : heard()) EXPECT_EQ(smallTalk.count(tip), 0u) << tip;
    ASSERT_EQ(heard().count(lang(texts::scholarsAreIdle)), 1u);
    data()->buildingList.erase(buildings->getMaxLvBuildByType(FUN_BUILD_COLLEGE));
    EXPECT_EQ(heard(), smallTalk) << "without an academy, no scholar can be idle";

    const std::string quietBarracks = lang(texts::barracksAreQuiet);
    QueueInfo& training = *QueueController::find(queues()->getMinTimeQidByType(QUEUE_INFANTRY, ""));
    // The end has passed, but the queue still has its key. That means finished and not yet
    // collected, which does not count as idle until the queue is released below.
    training.updateTime = now() - 10;
    EXPECT_EQ(heard().count(quietBarracks), 0u) << "soldiers wait there to be collected";
    queues()->startFinishQueue(training.qid);
    EXPECT_EQ(heard().count(quietBarracks), 1u);
}

TEST_F(BuildingJobs, BuildingsChangePlacesWithTheirJobs) {
    const int lumber = FunBuildController::getBuildKey(FUN_BUILD_WOOD, 103);
    ASSERT_TRUE(buildings->startUpFunBuild(farm, 0, false));
    settle();
    // The farm first swaps plots with the mill, from 102 to 103, and then moves from 103 to the
    // free plot 109. Because the id contains the plot, both moves change it, and the running job's
    // key must change with it.
    for (int to : {103, 109}) {
        buildings->OpenMoveBuild();
        buildings->movePlots = {to == 103 ? 102 : 103, to};
        buildings->StartMoveBuild(200032, 0);
        settle();
        EXPECT_EQ(buildings->getBuildIdByPos(to), FunBuildController::getBuildKey(FUN_BUILD_FOOD, to));
        EXPECT_EQ(queue().key, std::to_string(FunBuildController::getBuildKey(FUN_BUILD_FOOD, to)));
        EXPECT_FALSE(buildings->isMoving);
    }
    EXPECT_EQ(buildings->getBuildIdByPos(103), 0);
    // The mill went to plot 102 in the swap, so its former id no longer stands for a building and
    // has level 0.
    EXPECT_EQ(building(lumber).level, 0);
    expectSameCity();
}

}
}
