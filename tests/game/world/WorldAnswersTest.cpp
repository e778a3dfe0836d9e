/*
 * Checks what server messages, written as protobuf text, do to the client: the rows built from map
 * tiles, the values handed to request callbacks, the notifications posted and the changes to the
 * player's data. ask compares what a callback received, while feed only delivers a message, after
 * which the test reads the shared GlobalData and WorldController. Within a test the messages build
 * on each other, so inserting or reordering one can change what later expectations see.
 */
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseRegionLst.pb.h"
#include "DseSynUserData.pb.h"
#include "DseWorldOpt.pb.h"
#include "DseWorldPush.pb.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

struct WorldAnswers : Answers {
    GlobalData* data = GlobalData::shared();
    WorldController* world = WorldController::getInstance();
};

TEST_F(WorldAnswers, TilesAreReadFromTheAnswer) {
    // The tile type decides which fields a row gets. A resource tile's v is what remains, 10 - 4 =
    // 6. A monster's maxlifecnt is raised to its lifecnt: lifeCnt 3 with maxLifeCnt 2 gives 3.
    const struct {
        const char *tile, *row;
    } cases[] = {
        {"gridID: 7 ptType: 0", "{i=7 t=0 asn= afn= o= ai=0 t1=}"},
        {"ptType: 1 user { nickName: 'Ann' } aln { id: 3 abbrName: 'ABC' } city { cityLV: 4 protectEndTime: 9 }",
         "{i=0 t=1 asn=ABC afn= o=Ann ai=3 pt=9 ft=0 l=4 aic=}"},
        {"ptType: 3 res { initValue: 10 costValue: 4 resType: 2 finishTM: 8 level: 5 }", "{i=0 t=3 asn= afn= o= ai=0 v=6 t1=2 rt=8 l=5}"},
        {"ptType: 5 monster { monsterId: 6 hp: 3 lifeCnt: 3 maxLifeCnt: 2 }",
         "{i=0 t=5 asn= afn= o= ai=0 rt=0 st=0 t1=6 mchp=3 mmhp=3 lifecnt=3 maxlifecnt=3}"},
    };
    for (const auto& each : cases) {
        engine::Dictionary* row = engine::Dictionary::create();
        ReceiveUtil::parseCityInfo(read<ExWorldPoint>(each.tile), row);
        EXPECT_EQ(show(row), each.row) << each.tile;
    }
    // The three times are the same in both rounds, so the state can only come from isFighting: 1
    // with it, 2 without.
    for (const char* fighting : {"", "isFighting: true "}) {
        engine::Dictionary* row = engine::Dictionary::create();
        ReceiveUtil::parseCityInfo(
            read<ExWorldPoint>("ptType: 8 throne { " + std::string(fighting) + "curBtlStartTM: 1 nextBtlTM: 2 curBtlFinishTM: 3 }"), row);
        EXPECT_EQ(row->stringForKey("st"), *fighting ? "1" : "2");
    }
}

TEST_F(WorldAnswers, AnswersReachCallbacksAndObservers) {
    ASSERT_TRUE(logIn());
    // Only the notifications named here are recorded. Some names have no case that expects them;
    // they prove that the answer stays silent, as the list of kings (type 83) does. A case that
    // expects another notification needs its name added here.
    RecordedNotifications recorded{"REBUILD_CITY_BACK",      "WORLD_GET_MARCH",    "WORLD_AL_REF_CNT",     "buyCityDefSuccess",
                                   "BATTLE_VIEW_MARCH_BACK", "getMemberPointBack", "WORLD_OPEN_KINGMANAGE"};
    // Failures differ by type: 4 tells only the callback, 5 tells the observers as well, 22 hands
    // both an empty list, and 29 tells nobody. Values are also reshaped: armies of 3 and 4
    // soldiers become q=7, and of the grids 1, 2, 3 the first becomes pointId while the rest stay
    // in the list.
    const struct {
        const char *reply, *callback, *told;
    } cases[] = {
        {"type: 3 ret: 0 gridID: 1003 timeStamp: 0", "1", ""},
        {"type: 3 ret: 0 gridID: 1003 timeStamp: 5 worldPT { gridID: 9 }",
         "{x=2 y=1 timeStamp=5 serverId=0 m=[] points=[{i=9 t=0 asn= afn= "
         "o= ai=0 t1=}]}",
         ""},
        {"type: 4 ret: 0 worldPT { ptType: 1 user { userID: 'u' } } march { army { count: 3 } army { count: 4 } }",
         "{uid=u targetTooStrong=0 q=7}", ""},
        {"type: 4 ret: 10001", "{errorCode=10001}", ""},
        {"type: 5 ret: 10001", "{errorCode=10001}", "REBUILD_CITY_BACK{errorCode=10001}"},
        {"type: 21 ret: 0 fightInfo { atkUser {} defUser {} }", "{}", "BATTLE_VIEW_MARCH_BACK{}"},
        {"type: 22 ret: 0", "1", ""},
        {"type: 22 ret: -1", "[]", "WORLD_GET_MARCH[]"},
        {"type: 27 ret: 0 scoutNeed { scoutTime: 6 scoutCost: 50 user { pic: 0 } }", "{scoutTime=6 scoutCost=50 pic=g044}", ""},
        {"type: 29 ret: 0 curReinforceArmyCnt: 2 maxReinforceArmyCnt: 5", "{forces=2 max=5}", "WORLD_AL_REF_CNT{forces=2 max=5}"},
        {"type: 29 ret: 10001 maxReinforceArmyCnt: 5", "no answer", ""},
        {"type: 71 ret: 0 alnGrids: [1, 2, 3]", "{memberPointId=[2 3] pointId=1}", "getMemberPointBack{memberPointId=[2 3] pointId=1}"},
        {"type: 83 ret: 0 totalPage: 2 kingHistory { nickName: 'K' pic: 3 idx: 1 }",
         "{totalPage=2 list=[{kPic=3 kName=K kUid= kAbbr= kTime=0 kPeriodId=1}]}", ""},
        {"type: 61 ret: 0 serverID: 4711 cityDefValue: 9", "no answer", ""},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(ask<DseWorldOpt>(each.reply), each.callback) << each.reply;
        // take() also empties the record. Otherwise the text of type 21 would show up again in the
        // next case, which expects nothing.
        EXPECT_EQ(recorded.take(), each.told) << each.reply;
    }
}

TEST_F(WorldAnswers, UpdateThePlayersModel) {
    data->playerInfo.gold = 5;
    data->resourceInfo.food = 7;
    // Gold of 0 counts as not sent, and four amounts are too few, so not even the food among them
    // is stored.
    feed<DseWorldOpt>("type: 2 ret: 0 money: 0 res: [1, 2, 3, 4]");
    EXPECT_EQ(data->playerInfo.gold, 5) << "an answer without gold changes nothing";
    EXPECT_EQ(data->resourceInfo.food, 7) << "an answer with missing amounts changes nothing";
    feed<DseWorldOpt>("type: 2 ret: 0 money: 8 res: [1, 2, 3, 4, 5]");
    EXPECT_EQ(data->playerInfo.gold, 8);
    EXPECT_EQ(data->resourceInfo.food, 2);

    data->playerInfo.currentServerId = 300;
    // Both favourites lie on grid 1003 and differ only in their region, so a favourite is
    // identified by kingdom and grid together. Keyed by grid alone, the second would replace the
    // first.
    feed<DseWorldOpt>("type: 52 ret: 0 serverID: 300 fPoint { gridID: 1003 name: 'Mine' type: 1 region: 300 }");
    feed<DseWorldOpt>("type: 52 ret: 0 fPoint { gridID: 1003 name: 'There' region: 301 }");
    ASSERT_EQ(world->favorites.size(), 2u);
    EXPECT_EQ(world->favorites.begin()->second.name, "Mine");
    feed<DseWorldOpt>("type: 53 ret: 0 serverID: 300 fPoint { gridID: 1003 }");
    ASSERT_EQ(world->favorites.size(), 1u);
    EXPECT_EQ(world->favorites.begin()->second.name, "There");
    feed<DseWorldOpt>("type: 53 ret: 0 serverID: 301 fPoint { gridID: 1003 }");
    EXPECT_TRUE(world->favorites.empty()) << "a favourite may lie in another kingdom than the one on view";

    // The client takes the used item off its own stock when the answer arrives, 2 - 1 = 1. Grid
    // 1003 is 1 * 1001 + 2, which is column 2 of row 1.
    items()->getToolInfoById(200002).setCNT(2);
    feed<DseWorldOpt>("type: 41 ret: 0 gridID: 1003");
    EXPECT_EQ(world->cityPoint, engine::Point(2, 1));
    EXPECT_EQ(items()->getToolInfoById(200002).getCNT(), 1);
    // The place set by the answer before must survive this one, so the two messages have to stay
    // in this order.
    feed<DseWorldOpt>("type: 5 ret: 0 worldPT { }");
    EXPECT_EQ(world->cityPoint, engine::Point(2, 1)) << "an answer without a place";
    // The wall's para2 serves as the city's defence when the answer brings none.
    data->buildingList[FUN_BUILD_WALL_ID].para2 = 500;
    feed<DseWorldOpt>("type: 5 ret: 0 worldPT { gridID: 1003 }");
    EXPECT_EQ(data->cityDefValue, 500) << "a rebuilt city whose defence the server leaves out";
}

TEST_F(WorldAnswers, TheMostPressingEnemyWarns) {
    EnemyInfoController* enemies = watchtower();
    const int now = data->getWorldTime();
    // Sends one watchtower report and returns the resulting severity. Arrivals count from now,
    // which is read once, so marches with the same arrival end together however late they are
    // reported. More than a second passes before severity is read.
    const auto see = [&](int id, int type, int arrival, const std::string& rest = "arrivalTime: 1") {
        feed<DseWorldPush>("type: 31 tower { marchID: " + std::to_string(id) + " " + rest + " march { marchType: " + std::to_string(type) +
                           " finishTM: " + std::to_string(now + arrival) + " } }");
        seconds(1.1f);
        return enemies->severity;
    };
    // Severity is the march type of the most pressing enemy, not a rank by size: type 3 outranks
    // 5, and 5 outranks 1. That is why the third march leaves the value at 3, and why 5 appears
    // once the second is gone.
    EXPECT_EQ(see(1, 1, 60), 1);
    EXPECT_EQ(see(2, 3, 60), 3);
    EXPECT_EQ(see(3, 5, 60), 3);
    EXPECT_EQ(see(4, 0, 60, "arrivalTime: 1 state: 1"), 3) << "ignored";
    // A report with arrivalTime 0 for a known marchID withdraws that march.
    see(2, 3, 60, "arrivalTime: 0");
    seconds(1.1f);
    EXPECT_EQ(enemies->severity, 5) << "the attack has turned back";
    EXPECT_TRUE(enemies->ifBeingAttack());
    // The remaining marches arrive 60 seconds after now, so 65 more seconds end them without a
    // further message. With no enemy left, severity is -1.
    seconds(65);
    EXPECT_EQ(enemies->severity, -1);
    EXPECT_TRUE(enemies->enemies.empty());
}

TEST_F(WorldAnswers, KingdomsAndSoldiersAreCounted) {
    data->playerInfo.serverId = 2;
    feed<DseRegionLst>("region { regionID: 1 regionName: 'North' } region { regionID: 2 regionName: 'South' hot: true }");
    ASSERT_EQ(world->kingdoms.size(), 2u);
    EXPECT_TRUE(world->kingdoms[1].hot);
    EXPECT_EQ(data->playerInfo.serverName, "South");

    data->playerInfo.uid = "me";
    // The subscript creates the entry, and the reference shows later changes to it, so the counts
    // can be read without another lookup.
    ArmyInfo& soldiers = data->armyList["107000"];
    data->resourceInfo.wood = 5;
    feed<DseSynUserData>("type: 2 userID: 'other' army { id: 107000 free: 9 } res: [1, 2, 3, 4, 5, 6]");
    EXPECT_EQ(soldiers.free, 0);
    EXPECT_EQ(data->resourceInfo.wood, 5);
    // Soldiers and resources are taken over independently: five amounts are one too few here and
    // leave the wood alone, yet the soldiers in the same message count. The next message shows the
    // reverse, with six amounts and no army.
    feed<DseSynUserData>("type: 2 userID: 'me' army { id: 107000 free: 9 } res: [1, 2, 3, 4, 5]");
    EXPECT_EQ(soldiers.free, 9);
    EXPECT_EQ(data->resourceInfo.wood, 5);
    feed<DseSynUserData>("type: 2 userID: 'me' res: [1, 2, 3, 4, 5, 6]");
    EXPECT_EQ(soldiers.free, 9);
    EXPECT_EQ(data->resourceInfo.wood, 1);
}

TEST_F(WorldAnswers, PushesOfAnotherKingdomAddNoMarches) {
    feed<DseWorldPush>("type: 41 oldCityPoint: 5 newCitypoint { gridID: 9 user { nickName: 'Ann' allianceID: 3 } city { cityLV: 2 } }");
    EXPECT_EQ(world->players["Ann"].cityIndex, 9);
    EXPECT_EQ(world->players["Ann"].level, 2);
    feed<DseWorldPush>("type: 4 march { id: 30 }");
    feed<DseWorldPush>("type: 1 serverID: 4711 march { id: 30 }");
    EXPECT_TRUE(world->marches.empty());
    // This reference follows the live collection, so the sizes below add up over the messages: 0,
    // then 1, then 2.
    const auto& enemies = watchtower()->enemies;
    feed<DseWorldPush>("type: 31 tower { arrivalTime: 1 march { tarType: 8 matchGroup: 1 } }");
    EXPECT_TRUE(enemies.empty()) << "an ally's march to the throne is no attack";
    feed<DseWorldPush>("type: 31 tower { arrivalTime: 1 march { tarType: 8 matchGroup: 2 } }");
    EXPECT_EQ(enemies.size(), 1u);

    // From here the player belongs to kingdom 1 but looks at kingdom 2. The enemy report comes
    // from the home kingdom and counts; the march comes from the kingdom on view and does not.
    data->playerInfo.serverId = 1;
    data->playerInfo.currentServerId = 2;
    feed<DseWorldPush>("type: 31 serverID: 1 tower { marchID: 5 arrivalTime: 1 march { marchType: 3 } }");
    EXPECT_EQ(enemies.size(), 2u) << "a player who views another kingdom is warned, too";
    feed<DseWorldPush>("type: 1 serverID: 2 march { id: 30 }");
    EXPECT_TRUE(world->marches.empty()) << "marches of another kingdom must not be added to the player's own";

    // The second message has no energy left, so it is ignored together with its time. The sum
    // stays 40 + 7 = 47; taking over only the new time would give 49.
    feed<DseWorldPush>("type: 61 energy { energy: 40 lastEnergyTime: 7 }");
    feed<DseWorldPush>("type: 61 energy { energy: 0 lastEnergyTime: 9 }");
    EXPECT_EQ(world->stamina + world->lastStaminaTime, 47);
}

}
}
