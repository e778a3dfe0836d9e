/*
 * Checks how FunBuildController turns time into resources, using building records filled by hand
 * and no open city. The fixture puts one farm into GlobalData, and the tests move the world clock
 * and call the controller directly. Stores are computed on request from refreshTime, while stone
 * and the soldiers' food change through updateResPreSed. Both singletons are shared by the whole
 * process, so the fixture purges them after each test.
 */
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "engine/device/Shell.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

constexpr int start = 10000, farm = 413000100, depot = 404000005, quarry = 414000101;

struct BuildingOutput : engine::Stage {
    BuildingOutput() {
        data->setWorldTime(start);
        data->isInitFinish = true;
        // With 100 percent, a boosted second yields twice the normal output. With 50 percent, a
        // farm with room for 1000 can show its output from 500 on.
        buildings->constants.boostPercent = 100;
        buildings->constants.collectPercent = 50;
        // 3600 an hour is one unit a second, so the expected outputs below can be read as seconds.
        add(farm, FUN_BUILD_FOOD, 3600, 1000);
    }
    ~BuildingOutput() override {
        FunBuildController::purgeData();
        GlobalData::purgeData();
    }
    FunBuildInfo& add(int id, int type, int anHour, int room) {
        FunBuildInfo& building = data->buildingList[id];
        building.itemId = id;
        building.type = type;
        building.level = 1;
        building.state = BUILD_STATE_NORMAL;
        building.para1 = anHour;
        building.para2 = room;
        building.refreshTime = start;
        return building;
    }
    // These two pointers are set before the constructor's body runs, although they are declared
    // below it.
    GlobalData* data = GlobalData::shared();
    FunBuildController* buildings = FunBuildController::getInstance();
};

TEST_F(BuildingOutput, GrowsWithTimeBonusAndBoostUpToTheStoresRoom) {
    // The output is the store plus the elapsed seconds, the boosted seconds once more, and the
    // bonus. For "boosted at first" this is 0 + 100 + 40 = 140, and for "with a bonus" 10 + 100 *
    // 1.25 = 135. Only the capped value stops at the room of 1000.
    const struct {
        const char* name;
        int store, elapsed;
        double boostEnd;
        float bonus;
        int output, capped;
    } cases[] = {
        {"at once", 70, 0, 0, 0, 70, 70},
        {"a while", 0, 100, 0, 0, 100, 100},
        {"boosted all the time", 0, 100, start + 100, 0, 200, 200},
        {"boosted at first", 0, 100, start + 40, 0, 140, 140},
        {"boosted before", 0, 100, start - 40, 0, 100, 100},
        {"with a bonus", 10, 100, 0, 2500, 135, 135},
        {"full", 900, 300, 0, 0, 1200, 1000},
        {"a clock that went back", 5, -50, 0, 0, 5, 5},
    };
    for (const auto& each : cases) {
        FunBuildInfo& building = data->buildingList[farm];
        building.store = each.store;
        building.effectTime = each.boostEnd;
        // Effects count in hundredths of a percent: 2500 means 25 percent.
        data->effectValues[202] = each.bonus;
        data->setWorldTime(start + each.elapsed);
        EXPECT_EQ(buildings->getOutPut(farm, false), each.output) << each.name;
        EXPECT_EQ(buildings->getOutPut(farm, true), each.capped) << each.name;
        EXPECT_EQ(buildings->canShowOutPut(farm), each.capped >= 500) << each.name;
        EXPECT_EQ(buildings->isFullOutPut(farm), each.capped == 1000) << each.name;
    }
    // The depot was not added to the list, and an unknown building yields 0.
    EXPECT_EQ(buildings->getOutPut(depot, false), 0);
}

TEST_F(BuildingOutput, StoneComesByItselfAndLosesNoFraction) {
    // 4285 an hour is about 71.4 a minute. Dropping the fraction every minute would give 60 * 71 =
    // 4260 and lose 25 units an hour.
    constexpr int id = 412000010, anHour = 4285, hour = 3600, firstMinute = 10020;
    FunBuildInfo& quarry = add(id, FUN_BUILD_STONE, anHour, 100);
    quarry.refreshTime = 0;
    // Moves the clock on second by second with one update each, as in a running game. The calls
    // must go forward in time: an earlier time makes no update and returns 0.
    const auto madeUntil = [&](int time) {
        const int before = data->resourceInfo.amount(ResourceType::Stone);
        while (data->getWorldTime() < time) {
            data->setWorldTime(data->getWorldTime() + 1);
            buildings->updateResPreSed(1);
        }
        return data->resourceInfo.amount(ResourceType::Stone) - before;
    };
    EXPECT_LT(madeUntil(firstMinute), 100) << "the first update must not count the time since 1970";
    EXPECT_NEAR(madeUntil(firstMinute + hour), anHour, 1);
    // Start an upgrade that ends in an hour and doubles the output. No city is open, so no tick ends the job. The doubled output must still
    // count from that hour on.
    quarry.state = BUILD_STATE_UPGRADING;
    // The extra second puts the end of the job just past a full minute, so one payment spans both
    // rates. One hour at 4285 and one at 8570 make 3 * 4285, and the second at the old rate
    // explains the tolerance of 2.
    quarry.updateTime = firstMinute + 2 * hour + 1;
    data->nextLevelList[id].para1 = 2 * anHour;
    EXPECT_NEAR(madeUntil(firstMinute + 3 * hour), 3 * anHour, 2);
}

TEST_F(BuildingOutput, SoldiersEatWhatTheDepotDoesNotKeep) {
    ArmyInfo& soldiers = data->armyList["107000"];
    // Upkeep is per soldier and day: 86400 soldiers who need 3 each eat 3 units a second.
    soldiers.free = 86400;
    soldiers.upkeep = 3;
    int& food = data->resourceInfo.food;
    food = 100;
    buildings->updateResPreSed(1);
    EXPECT_EQ(food, 97);
    // Food falls from 97 to 94, 91 and 88. The third step is still taken because 91 is above the
    // protected 90, and the last two updates change nothing.
    add(depot, FUN_BUILD_WAREHOUSE, 0, 0).paras[4] = "90";
    for (int i = 0; i < 5; ++i) buildings->updateResPreSed(1);
    EXPECT_EQ(food, 88) << "the last consumption may go below the protected amount";
    data->buildingList.erase(depot);
    for (int i = 0; i < 50; ++i) buildings->updateResPreSed(1);
    EXPECT_EQ(food, 0);
    // The device sleeps for a minute. Then it sleeps again, but the server sends the amounts before the next update.
    food = 1000;
    // The clock jumps 60 seconds although the update reports one. The soldiers must eat for the
    // time on the clock.
    data->setWorldTime(start + 60);
    buildings->updateResPreSed(1);
    EXPECT_EQ(food, 1000 - 3 * 60);
    food = 1000;
    // A raised counter marks amounts fresh from the server, which already include the sleep. Only
    // the one reported second is charged.
    ++data->resourceInfo.news;
    data->setWorldTime(start + 120);
    buildings->updateResPreSed(1);
    EXPECT_EQ(food, 997);
}

TEST_F(BuildingOutput, ANoticeTellsWhenTheLastStoreIsFull) {
    std::vector<std::string> calls;
    engine::Shell::setWatcher([&](const std::string&, const std::string& method, const std::vector<engine::ShellValue>& arguments) {
        if (method.find("Notification") != std::string::npos)
            calls.push_back(method + (arguments.size() > 1 ? " " + std::to_string(std::get<std::int32_t>(arguments[1])) : ""));
    });
    PushSettingInfo* setting = PushSettingInfo::create();
    setting->type = 7;
    setting->status = 1;
    data->pushSettings.push_back(setting);
    // The quarry's stone goes to the player every minute and never fills its store.
    add(quarry, FUN_BUILD_STONE, 3600, 5000);
    buildings->updateHavestPush(0);
    // The empty farm needed 1000 seconds. Now 50 are left, and the old notice is cancelled without
    // a new one.
    data->buildingList[farm].store = 950;
    buildings->updateHavestPush(0);
    // The watcher refers to the local list, so it must be removed before the test returns.
    engine::Shell::setWatcher(nullptr);
    EXPECT_THAT(calls, testing::ElementsAre("cancelNotification", "pushNotification 1000", "cancelNotification"));
}

}
}
