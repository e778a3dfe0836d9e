/*
 * Checks the numbers that the game derives from bonuses: effect values, output, prices, healing
 * costs, capacities, upkeep, VIP effects and world time. Each test fills fields of GlobalData or
 * small tables by hand and then calls the function that adds them up, mostly through
 * CCCommonUtils. World time starts at 1000, so an end time of 2000 keeps an effect active and 1001
 * lets it run out after one second. Because all sources end up in the same sums, state left over
 * from another test would change results, and the fixture purges GlobalData on both sides.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "tests/support/Stage.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

struct Effects : Stage {
    Effects() {
        GlobalData::purgeData();
        data = GlobalData::shared();
        data->setWorldTime(1000);
    }
    ~Effects() override { GlobalData::purgeData(); }
    static float value(int id, bool all = true) { return CCCommonUtils::getEffectValueByNum(id, all); }
    GlobalData* data;
};

TEST_F(Effects, SumUpAllActiveSources) {
    EXPECT_EQ(value(10), 0);
    data->effectValues[10] = 500;
    EXPECT_EQ(value(10), 5) << "research values are in hundredths";
    // The first number is the value and the last one the end time. With research and VIP the sum
    // is 5 + 20 + 3 = 28. One second later the world time equals both end times, and that already
    // counts as over.
    data->statusList[10] = {20, 10, 0, 0, 1001};
    data->vipEffects[10] = 3;
    data->playerInfo.vipEndTime = 1001;
    EXPECT_EQ(value(10), 28);
    frames(1, 1);
    EXPECT_EQ(value(10), 5) << "item and VIP time have run out";

    // An office row pairs the lists by position: effect 10 stands second in 216001 and gets 4, so
    // the sum is 5 + 4 = 9. In 216002 three effects face two values.
    useTable("office", R"(<row id="216001" para1="9;10" para2="1;4"/><row id="216002" para1="10;11;12" para2="1;2"/>)");
    data->playerInfo.officer = "216001";
    EXPECT_EQ(value(10), 9);
    data->playerInfo.officer = "216002";
    EXPECT_EQ(value(10), 5) << "a row with lists of unequal length gives nothing";

    // The alliance's 7 is stored but counts only while the player is in an alliance, so the sum
    // stays 5 until the id is set and then becomes 12.
    research()->allianceEffects[10] = 7;
    EXPECT_EQ(value(10), 5);
    data->playerInfo.setAllianceId("12");
    EXPECT_EQ(value(10), 12);
    // The alliance effects live in ScienceController, which the fixture does not purge.
    ScienceController::purgeData();
}

TEST_F(Effects, TerritoryEffectsCountPerTerritory) {
    useTable("territory_effect",
             R"(<row id="990001" k1="10" k2="2"/><row id="990002" k1="211;20;21;22" k2="6"/><row id="990003" k1="30;31" k2="9"/>)");
    EXPECT_EQ(value(10), 0);
    // Each of the 3 territories adds the row's 2, which gives 6 for effect 10. Passing false for
    // the second argument leaves this source out.
    data->territoryPositive = 3;
    data->territoryOnce = 1;
    EXPECT_EQ(value(10), 6);
    EXPECT_EQ(value(10, false), 0);
    EXPECT_EQ(value(30), 0) << "a row with two effects is ignored";
    // Reading this effect uses it up: the first call returns 6 and the next one 0. The order of
    // these two lines matters, and so would an extra call before them.
    EXPECT_EQ(value(211), 6);
    EXPECT_EQ(value(211), 0);
}

TEST_F(Effects, RaiseOutputAndSoldiersAttributes) {
    for (const auto& [id, value] : std::map<int, int>{{200, 10},
                                                      {201, 50},
                                                      {202, 20},
                                                      {203, 30},
                                                      {206, 5},
                                                      {208, 25},
                                                      {211, 10},
                                                      {212, 100},
                                                      {10, 3},
                                                      {11, 4},
                                                      {15, 6},
                                                      {29, 8},
                                                      {13, 1}})
        data->statusList[id] = {value, id, 0, 0, 2000};
    // Bonuses of one group are added, and the two groups are then multiplied: 45 % and 75 % give
    // 1.45 × 1.75 - 1 = 1.5375, not 1.2. A type without bonuses gives exactly 0.
    EXPECT_FLOAT_EQ(CCCommonUtils::getResourceAddByType(0), 1.45f * 1.75f - 1);
    EXPECT_FLOAT_EQ(CCCommonUtils::getResourceAddByType(1), 1.35f * 1.5f - 1);
    EXPECT_FLOAT_EQ(CCCommonUtils::getResourceAddByType(3), 1.1f * 1.5f - 1);
    EXPECT_EQ(CCCommonUtils::getResourceAddByType(4), 0);
    EXPECT_FLOAT_EQ(CCCommonUtils::getDigResourceAddByType(2), 1.1f * 2 - 1);
    EXPECT_EQ(CCCommonUtils::getArmyPropEffectNum(1, 1), 10);
    EXPECT_EQ(CCCommonUtils::getArmyPropEffectNum(4, 3), 9);
    EXPECT_EQ(CCCommonUtils::getArmyPropEffectNum(7, 0), 3);
    EXPECT_EQ(CCCommonUtils::getArmyPropEffectNum(1, 4), 0);
}

TEST_F(Effects, GoldPricesOfTimeAndResources) {
    EXPECT_GT(CCCommonUtils::getGoldByTime(3600, 1), 0) << "without the server's constants, time still has a price";
    data->goldByTimeParams = {{"k1", 10}, {"k2", 50}, {"k3", 2}, {"k4", 0.5f}};
    struct Case {
        int seconds, kind, gold;
    };
    // The amounts follow 3600 / k1 × hours^k4, with kind 1 at half and kind 2 at double the price.
    // Four hours cost 360 × 4^0.5 = 720, only twice as much as one hour. A single second gives 360
    // / 60 = 6, and half of that is 3.
    for (const Case& each : {Case{0, 1, 0}, Case{3600, 9, 360}, Case{3600, 1, 180}, Case{3600, 2, 720}, Case{14400, 9, 720}, Case{1, 1, 3}})
        EXPECT_EQ(CCCommonUtils::getGoldByTime(each.seconds, each.kind), each.gold) << each.seconds << " s, kind " << each.kind;

    data->resourceGoldRates = {{"k1", 1}, {"k2", 0.5f}};
    data->resourceGoldSteps = {"1000", "10000"};
    data->resourceGoldCosts = {"5", "40"};
    // The amount is split from the largest step down: 10000 cost 40, two times 1000 cost 10, and
    // the remaining 500 cost half of 5, rounded up to 3. For type 1 the rate 0.5 first turns 2000
    // into 1000, which costs 5.
    EXPECT_EQ(CCCommonUtils::getResGlodByType(0, 12500), 40 + 10 + 3);
    EXPECT_EQ(CCCommonUtils::getResGlodByType(1, 2000), 5);
    data->resourceGoldRates["k2"] = 0.0005f;
    EXPECT_EQ(CCCommonUtils::getResGlodByType(1, 2000000), 5) << "a rate below a thousandth";

    data->goldByTimeParams["k1"] = 1e-6f;
    EXPECT_EQ(CCCommonUtils::getGoldByTime(INT_MAX, 9), INT_MAX) << "a price that overflows becomes the largest int";
    data->resourceGoldRates["k1"] = 1e9f;
    // With such a rate and such costs the sum leaves the range of int, and the result must stop at
    // INT_MAX instead of wrapping around.
    data->resourceGoldCosts = {"2000000000", "2000000000"};
    EXPECT_EQ(CCCommonUtils::getResGlodByType(0, INT_MAX), INT_MAX);
}

TEST_F(Effects, HealingPriceCoversMissingResourcesAndTime) {
    data->goldByTimeParams = {{"k1", 10}, {"k2", 0}, {"k7", 1}};
    data->resourceGoldRates = {{"k1", 1}, {"k2", 1}};
    data->resourceGoldSteps = {"100"};
    data->resourceGoldCosts = {"1"};
    Dictionary* row = Dictionary::create();
    // For 100 soldiers to heal, heal_res takes 50 % of the price: food 60 × 100 / 2 = 3000 and
    // wood 40 × 100 / 2 = 2000. The time is a fifth of 100 × 10 seconds, which is 200. The 250
    // wounded do not matter, only the 100 chosen.
    for (const auto& [key, value] :
         std::map<std::string, int>{{"id", 107000}, {"food", 60}, {"wood", 40}, {"time", 10}, {"heal_res", 50}, {"heal_time", 200}})
        row->setInteger(value, key);
    data->armyList.emplace("107000", ArmyInfo(row));
    TreatInfo& wounded = data->treatList["107000"];
    wounded.armyId = "107000";
    wounded.dead = 250;
    wounded.toHeal = 100;
    data->resourceInfo.food = 2500;
    data->resourceInfo.wood = 2000;
    // gold and resourceGold start above zero to show that the function adds to them. Of the food
    // 3000 - 2500 = 500 are missing and cost 5 gold, wood is just enough, and 200 seconds cost 20.
    int food = 0, wood = 0, iron = 0, stone = 0, seconds = 0, gold = 5, resourceGold = 1;
    CCCommonUtils::getCureArmyCostGoldCnt(food, wood, iron, stone, seconds, gold, resourceGold);
    EXPECT_EQ(std::vector<int>({food, wood, iron, stone, seconds}), std::vector<int>({3000, 2000, 0, 0, 200}));
    EXPECT_EQ(resourceGold, 1 + 5);
    EXPECT_EQ(gold, 5 + 5 + 20);
}

TEST_F(Effects, EffectsChangeArmyCapacityAndUpkeep) {
    // The hospital's 1000 grow by 10 % to 1100 and the 50 traps by 5 to 55. The flag true asks for
    // the capacity without effects.
    data->buildingList[411000007].para1 = 1000;
    data->buildingList[419000001].para1 = 50;
    data->statusList[321] = {10, 321, 0, 0, 2000};
    data->statusList[60] = {5, 60, 0, 0, 2000};
    const ArmyController* armies = ArmyController::getInstance();
    EXPECT_EQ(armies->getMaxNumByType(ArmyController::Hospital), 1100);
    EXPECT_EQ(armies->getMaxNumByType(ArmyController::Hospital, true), 1000);
    EXPECT_EQ(armies->getMaxNumByType(ArmyController::Traps), 55);
    ArmyInfo& kind = data->armyList["107000"];
    kind.free = 3;
    kind.march = 1;
    kind.upkeep = 1.5f;
    // Soldiers on a march eat too: (3 + 1) × 1.5 = 6. A reduction of 50 % halves it, and one of
    // 120 % must end at 0 instead of below.
    EXPECT_EQ(armies->getTotalUpKeep(), 6);
    data->statusList[316] = {50, 316, 0, 0, 2000};
    EXPECT_EQ(armies->getTotalUpKeep(), 3);
    data->statusList[316].value = 120;
    EXPECT_EQ(armies->getTotalUpKeep(), 0);
    // The reduction above 100 % would turn even the huge upkeep into 0 and hide the limit that is
    // checked next.
    data->statusList.clear();
    kind.upkeep = 1e30f;
    EXPECT_EQ(armies->getTotalUpKeep(), INT_MAX);
}

TEST_F(Effects, PlayerUpdatesSetVipEffectsAndWinRate) {
    // The effects are pairs separated by bars. "7;1;2" has three parts and is skipped, while the
    // pair after it is still read.
    useTable("vip", R"(<row id="7001" point="0" effect=""/><row id="7002" point="100" effect="101;5|7;1;2|8;3"/>)");
    PlayerInfo& player = data->playerInfo;
    player.uid = "1";
    EXPECT_EQ(player.getAttributeByKey("win_rate"), 100);
    const auto news = [](const char* key, const char* value) {
        Dictionary* data = Dictionary::create();
        data->setString(value, key);
        return data;
    };
    PlayerInfo other;
    other.uid = "2";
    // The other player's 500 points would suffice for the second row, but only an update of the
    // player's own data may set the VIP effects.
    other.updateInfo(news("score", "500"));
    EXPECT_TRUE(data->vipEffects.empty());
    player.updateInfo(news("score", "100"));
    EXPECT_EQ(data->vipEffects, (std::map<int, int>{{101, 5}, {8, 3}}));
    player.updateInfo(news("battleWin", "3"));
    player.updateInfo(news("battleLose", "1"));
    // Three wins in four battles are 75 %. Before the first battle the rate was 100, so an empty
    // record must not lead to a division by zero.
    EXPECT_EQ(player.getAttributeByKey("win_rate"), 75);
    EXPECT_EQ(player.getAttributeByKey("nothing"), -1);
    player.updateInfo(news("playerPower", "-5"));
    EXPECT_EQ(player.getTotalPower(), 0);
    EXPECT_EQ(player.getPic(), "g044.png");
    player.setAllianceId("0");
    EXPECT_FALSE(player.isInAlliance());
}

TEST_F(Effects, WorldTimeFollowsTheServersClock) {
    frames(7, 1);
    EXPECT_EQ(data->getWorldTime(), 1007);
    // In a POSIX zone a positive offset lies west of Greenwich, so this is UTC-3:30. tzset() makes
    // the C library take over the changed variable.
    setenv("TZ", "XXX3:30", 1);
    tzset();
    // The zone passed as 99 is not kept; the local one is used, cut to whole hours towards zero,
    // so -3:30 becomes -3. It must be read during this call, as TZ is UTC again before the checks.
    data->setWorldTime(2000, 99);
    setenv("TZ", "UTC", 1);
    tzset();
    EXPECT_EQ(data->getWorldTime(), 2000);
    EXPECT_EQ(data->getTimeZone(), -3);
    // 0 stands for no time and is not shifted. Other times move by three hours, and renewTime()
    // takes the shift back.
    EXPECT_EQ(data->changeTime(0), 0);
    EXPECT_EQ(data->changeTime(20000), 20000 - 3 * 3600);
    EXPECT_EQ(data->renewTime(data->changeTime(20000)), 20000);
}

}
}
