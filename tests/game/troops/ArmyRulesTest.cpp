/*
 * Checks the arithmetic of training, healing, traps and marches by changing the shared game data
 * and asking the controllers for their results. After the log-in no test lets frames pass: a field
 * such as `free` or `march` is set, and the next call must count with it. Some of the calls also
 * write to the model, such as the choice of the wounded or the departure of a march, so their
 * order within a test matters.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TrainingOrder.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/troops/TreatInfo.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

constexpr int barracks = 423000006, wall = 419000001;

struct ArmyRules : GameStage {
    void SetUp() override { ASSERT_TRUE(logIn()); }
    // Effects are stored as hundredths of a percent: 25 becomes 2500.
    static void setEffect(int id, float percent) { data()->effectValues[id] = percent * 100; }
    // The fourth character tells traps from soldiers: "107900" has a 9 there and is looked up in
    // `fortList`, "107000" in `armyList`. `at` does not add an entry for an unknown id.
    static ArmyInfo& kind(const char* id) { return id[3] == '9' ? data()->fortList.at(id) : data()->armyList.at(id); }
    static ArmyController* armies() { return ArmyController::getInstance(); }
};

TEST_F(ArmyRules, ABatchIsLimitedByBuildingAndRoom) {
    const TrainingOrder soldiers(kind("107000"), barracks, TrainingOrder::Rules::Barracks);
    const TrainingOrder traps(kind("107900"), wall, TrainingOrder::Rules::Wall);
    // Measured once before the loop, because the marching soldiers set in each pass would reduce a
    // later measurement.
    const int soldierRoom = data()->buildingList[FUN_BUILD_CASTLE_ID].para2 - armies()->getTotalArmy();
    // The castle's room cuts a batch of 68 soldiers to 5 and then to 0. Traps end at 1900: 1890
    // held leave room for 10. A full wall still reports a maximum of 1, so `canBeGiven` has to be
    // asked as well.
    const struct {
        int soldierRoom, trapsHeld, mostSoldiers, mostTraps;
        bool canBeGiven;
    } cases[] = {{500, 0, 68, 855, true}, {5, 1890, 5, 10, true}, {0, 1900, 0, 1, false}, {-9, 2000, 0, 1, false}};
    for (const auto& each : cases) {
        // Fills the castle with marching soldiers except for the wanted room. A negative room
        // means more soldiers than the castle holds.
        kind("107003").march = soldierRoom - each.soldierRoom;
        kind("107901").free = each.trapsHeld;
        EXPECT_EQ(std::pair(soldiers.maximum(), traps.maximum()), std::pair(each.mostSoldiers, each.mostTraps));
        EXPECT_EQ(soldiers.canBeGiven(), each.canBeGiven) << each.soldierRoom;
        EXPECT_EQ(traps.canBeGiven(), each.canBeGiven) << each.trapsHeld;
    }
}

// Ten militia soldiers cost 10 * 40 = 400 wood, and effect 317 takes 25 percent off, which leaves
// 300. The same ten traps' worth of wood differs by kind, so both trap kinds are checked.
TEST_F(ArmyRules, EachWindowHasItsDiscounts) {
    setEffect(317, 25);
    setEffect(62, 10);
    setEffect(72, 40);
    const auto wood = [](const char* id, TrainingOrder::Rules rules) {
        return TrainingOrder(kind(id), wall, rules).cost(ResourceType::Wood, 10);
    };
    EXPECT_DOUBLE_EQ(wood("107000", TrainingOrder::Rules::Barracks), 300);
    EXPECT_DOUBLE_EQ(wood("107900", TrainingOrder::Rules::Wall), 540);
    EXPECT_DOUBLE_EQ(wood("107901", TrainingOrder::Rules::Wall), 480);

    const TrainingOrder order(kind("107000"), barracks, TrainingOrder::Rules::Barracks);
    // Exactly enough for ten at 30 wood each. Eleven cost 330, so 30 are missing.
    data()->resourceInfo.wood = 300;
    EXPECT_FALSE(order.isShort(10));
    EXPECT_EQ(order.missing(ResourceType::Wood, 11), 30);
    EXPECT_EQ(order.affordable(), 10);
    // A discount above 100 percent must end at a cost of zero and not below.
    setEffect(317, 130);
    EXPECT_EQ(order.cost(ResourceType::Wood, 10), 0);
}

// Percentages have no exact binary fraction in most cases, so a careless rounding could turn 700
// into 699 or 701. Running through 1 to 99 percent finds such a case.
TEST_F(ArmyRules, RoundFiguresStayRoundUnderEveryBonus) {
    ArmyInfo& militia = kind("107000");
    militia.wood = militia.healTime = 1000;
    militia.healRes = 100;
    TreatInfo& wounded = data()->treatList["107000"];
    wounded.armyId = "107000";
    // Without the building's own value, the effects set in the loop decide the training time.
    data()->buildingList[barracks].para2 = 0;
    for (int percent = 1; percent < 100; ++percent) {
        for (int effect : {310, 317, 323, 324}) setEffect(effect, percent);
        // The time grows with the bonus so that the result stays the same: at 30 percent, 7 * 130
        // / 1.3 = 700. The wood falls instead: 7 * 1000 * 0.7 = 4900, which is 70 * (100 - 30).
        militia.time = 100 + percent;
        EXPECT_EQ(armies()->getTrainTime(7, militia, barracks), 700) << percent;
        EXPECT_EQ(armies()->getTreatTime(7, wounded), 700) << percent;
        EXPECT_EQ(armies()->getTreatWood(7, wounded), 70 * (100 - percent)) << percent;
        EXPECT_EQ(TrainingOrder(militia, barracks, TrainingOrder::Rules::Barracks).cost(ResourceType::Wood, 7), 70 * (100 - percent));
    }
}

TEST_F(ArmyRules, TheBestWoundedAreChosenFirst) {
    TreatInfo& spearmen = data()->treatList["107001"];
    spearmen.armyId = "107001";
    spearmen.dead = 10;
    // There is enough wood to heal ten spearmen (192) and then ten militia soldiers (120). Healing is cheaper than training: 120 wood would
    // train only three militia soldiers.
    data()->resourceInfo.wood = 192 + 120;
    // Besides returning the total, this call writes the choice into `toHeal`, which the next line
    // reads. If militia soldiers came first, the 312 wood could go to 26 of them at 12 each.
    EXPECT_EQ(armies()->getTreatSolidierMaxNum(), 20);
    EXPECT_EQ(std::pair(spearmen.toHeal, data()->treatList["107000"].toHeal), std::pair(10, 10));
}

TEST_F(ArmyRules, AnItemIsKeptWhenNoQueueHasTheKey) {
    const ToolInfo& item = items()->getToolInfoById(200201);
    // `item` refers to the live entry, so the count is copied before the call.
    const int held = item.getCNT();
    EXPECT_EQ(armies()->costCD(10700001, "200201"), 0);
    EXPECT_EQ(item.getCNT(), held);
}

// The 999 requested riders are cut to the 150 free ones. Alone they march at 16; with militia
// soldiers the slower 10 counts for the whole march. A later choice of 0 takes the riders out of
// the saved march again.
TEST_F(ArmyRules, AMarchTakesItsChosenSoldiersOnce) {
    TroopsController* troops = TroopsController::getInstance();
    troops->freeSoldiers = {{"107000", 600}, {"107100", 150}};
    EXPECT_EQ(troops->updateTmpBattleData("107100", 999, "107100"), 150);
    troops->changeArrTime();
    EXPECT_EQ(troops->marchSpeed, 16);
    troops->updateTmpBattleData("107000", 50, "107000");
    troops->changeArrTime();
    EXPECT_EQ(troops->marchSpeed, 10);
    EXPECT_EQ(troops->totalLoad, 150 * 12 + 50 * 10);
    troops->updateTmpBattleData("107100", 0, "107100");
    EXPECT_EQ(troops->saveBattle()->keys(), std::vector<std::string>{"107000"});

    // Change the march screen's own count of free soldiers, as the preparation of the next march does: the model must not depend on it.
    troops->freeSoldiers["107000"] = 0;
    troops->retSaveBattle();
    EXPECT_EQ(std::pair(kind("107000").free, kind("107000").march), std::pair(550, 50));
    // Raised so that a second departure of the same march would show, as 650 instead of 700.
    kind("107000").free = 700;
    troops->retSaveBattle();
    EXPECT_EQ(std::pair(kind("107000").free, kind("107100").free), std::pair(700, 150));
}

// Both marches are ordered from 600 free soldiers, so 350 stay and 250 march, whichever counts the
// server pushed in between. A push of 400 and 200 already contains the first march; taking its 200
// off again would leave too few.
TEST_F(ArmyRules, MarchesLeaveOnceIfAPushOvertakesTheirAnswers) {
    ArmyInfo& militia = kind("107000");
    const struct {
        const char* name;
        std::vector<std::pair<int, int>> pushed;
    } cases[] = {{"no push", {}},
                 {"a push with neither march", {{600, 0}}},
                 {"a push with the first march", {{400, 200}}},
                 {"a push with both marches", {{350, 250}}},
                 {"a push for each march", {{400, 200}, {350, 250}}}};
    for (const auto& each : cases) {
        militia.free = 600;
        militia.march = 0;
        std::vector<TroopsController::Departures> orders;
        for (const int count : {200, 50}) {
            troops()->battleSoldiers = {{"107000", count}};
            troops()->saveBattle();
            // Taken out at once, before the next `saveBattle`, so that both orders exist side by
            // side.
            orders.push_back(troops()->takeSavedBattle());
        }
        // The pushes arrive after both orders were taken and before either is sent out.
        for (const auto& [free, march] : each.pushed)
            armies()->refreshArmyFreeNum(rowOf({{"id", "107000"}, {"free", free}, {"march", march}}));
        for (const auto& order : orders) troops()->sendOut(order);
        EXPECT_EQ(std::pair(militia.free, militia.march), std::pair(350, 250)) << each.name;
    }
}

}
}
