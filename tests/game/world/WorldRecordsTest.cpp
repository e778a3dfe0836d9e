// Tests of how the world's records read their data, and of what the client predicts between the server's updates.
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/command/world/TerritoryCommands.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/TimeUpMarchProcesser.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/world/EnemyInfo.h"
#include "Classes/model/world/MarchDetailInfo.h"
#include "Classes/receive/world/MarchPushes.h"
#include "Classes/receive/world/TerritoryPushes.h"
#include "engine/device/Json.h"
#include "engine/run/Clock.h"
#include "tests/support/GameStage.h"
#include "tests/support/Shown.h"

namespace game {
namespace {

/// Parses JSON that is written without its outer braces and with single quotes.
Dictionary* row(std::string text) {
    // Each apostrophe becomes a double quote, so a value in the text can't contain one. The result
    // is null if the parsed root is not a Dictionary.
    std::replace(text.begin(), text.end(), '\'', '"');
    return dynamic_cast<Dictionary*>(Json::parse("{" + text + "}", "row").toObject());
}

// Puts the map's clock at 1000 before each test, so times such as 999 or 1100 in the rows below
// mean just past or still to come. Most tests work on one march with the uuid 7, which add() feeds
// through the same list parser again and again.
struct WorldRecords : GameStage {
    WorldRecords() {
        world->resetTime(1000);
        data()->playerInfo.name = "Me";
        data()->worldConfig.march[0] = 100;
    }
    // The fields go behind the uuid inside one object of the list 'm', so they need no leading
    // comma. The reference points at the entry held in world->marches and must not be used after
    // that march has been removed.
    MarchInfo& add(const std::string& fields) {
        world->initMarchInfo(row("'m': [{'uuid': '7', " + fields + "}]")->arrayForKey("m"));
        return world->marches.at("7");
    }
    // Looks the queue up afresh on each call, so it shows the state after the latest update. It is
    // null while march 7 has no queue.
    QueueInfo* queue() const { return QueueController::find(queues()->getMarchQueueQid("7")); }
    // Moves the clock and then runs frames, so that work done per frame sees the new time. A bare
    // resetTime() only moves the clock.
    void setTime(int time) {
        world->resetTime(time);
        frames();
    }

    WorldController* world = WorldController::getInstance();
};

TEST_F(WorldRecords, ExhaustedOrExpiredTilesAreEmptyLand) {
    // The clock stands at 1000. An 'rt' of 1000 still counts and 999 is over, unless the field has
    // an owner. A field with 'v' 0 or an empty 't1' is also empty land, as is a monster with
    // 'mchp' 0 or one whose 'st' of 1001 has not come yet.
    const std::pair<const char*, int> cases[] = {
        {"'t': 3, 't1': 1, 'v': 5, 'rt': 1000", ResourceFieldTile},
        {"'t': 3, 't1': 1, 'v': 0, 'rt': 2000", OriginTile},
        {"'t': 3, 't1': '', 'v': 5, 'rt': 2000", OriginTile},
        {"'t': 3, 't1': 1, 'v': 5, 'rt': 999", OriginTile},
        {"'t': 3, 't1': 1, 'v': 5, 'rt': 999, 'o': 'Ann'", ResourceFieldTile},
        {"'t': 5, 'mchp': 1, 'rt': 2000", FieldMonsterTile},
        {"'t': 5, 'mchp': 0, 'rt': 2000", OriginTile},
        {"'t': 5, 'mchp': 1, 'rt': 2000, 'st': 1001", OriginTile},
    };
    for (const auto& [fields, type] : cases) {
        WorldCityInfo tile;
        tile.setInfo(row(std::string("'i': 5000, ") + fields));
        EXPECT_EQ(tile.type, type) << fields;
    }
    // A record outside the map must change neither the tile nor the list of players. The check
    // uses count() because players["Far"] would itself add the entry.
    WorldCityInfo offTheMap;
    offTheMap.setInfo(row("'i': 2003002, 't': 1, 'o': 'Far'"));
    EXPECT_EQ(offTheMap.type, OriginTile);
    EXPECT_FALSE(world->players.count("Far"));
}

// A march leads a rally when 'team' is its own uuid, and merely takes part when it names another.
// Neither holds once the march is on its way back, or stands at its target with a start time
// already past, as with 900 at the clock's 1000.
TEST_F(WorldRecords, MarchesKnowWhetherTheyAreInOrLeadARally) {
    const struct {
        const char *what, *fields;
        bool isIn, leads;
    } cases[] = {{"the player's own rally gathers", "'mType': 3, 'sType': 1, 'st': 1100, 'team': '7'", true, true},
                 {"the player's own rally marches", "'mType': 3, 'sType': 0, 'team': '7'", true, true},
                 {"an ally's rally marches", "'mType': 3, 'sType': 0, 'team': '9'", true, false},
                 {"the player waits in an ally's rally", "'mType': 4, 'sType': 1, 'st': 1100, 'team': '9'", true, false},
                 {"the rally has fought", "'mType': 3, 'sType': 2, 'team': '7'", false, false},
                 {"the rally holds the throne", "'mType': 3, 'sType': 1, 'st': 900, 'tType': 9, 'team': '7'", false, false},
                 {"an attack", "'mType': 0, 'sType': 0", false, false}};
    for (const auto& each : cases) {
        const MarchInfo& march = add(std::string("'oType': 0, ") + each.fields);
        EXPECT_EQ(march.isInRally(), each.isIn) << each.what;
        EXPECT_EQ(march.leadsRally(), each.leads) << each.what;
    }
}

TEST_F(WorldRecords, ACityNeedsFourFreeTilesAndLeavesNoTrace) {
    const Point place(11, 12);
    const int index = WorldController::getIndexByPoint(place);
    EXPECT_TRUE(world->isCityCanSettle(place));
    EXPECT_FALSE(world->isCityCanSettle({1, 12}));
    // A single occupied tile of the place is enough to refuse the city. The parent index is set by
    // hand here, which makes this tile a corner of a city whose main tile is another one.
    WorldCityInfo& corner = world->tileAt(index + 1);
    corner.setInfo(row("'i': 12023, 't': 1, 'o': 'Me', 'l': 4"));
    corner.parentCityIndex = index;
    EXPECT_EQ(world->players["Me"].relation, PlayerTileInfo::Self);
    EXPECT_FALSE(world->isCityCanSettle(place));
    // The corner is found through its city and not through its own index: the key is built from
    // 1001 below the parent index. The second argument is part of the key, so 2 finds the entry
    // and 1 does not.
    world->favorites[WorldController::getFavoriteKey(index - 1001, 2)] = {};
    EXPECT_TRUE(world->isInFavorite(corner, 2));
    EXPECT_FALSE(world->isInFavorite(corner, 1));

    // The overload that takes only an index clears the tile: the owner is gone and the tile is its
    // own main tile again. What refuses the city afterwards is therefore the terrain and no longer
    // a player.
    corner.setInfo(corner.cityIndex);
    EXPECT_EQ(corner.mainIndex(), index + 1);
    EXPECT_EQ(corner.owner, "");
    corner.terrainType = "stop";
    EXPECT_FALSE(world->isCityCanSettle(place));
}

TEST_F(WorldRecords, OwnMarchesShowAsQueues) {
    // The largest signed 32-bit value marks a queue without a known end.
    constexpr int noEnd = 2147483647;
    // Collecting ends at start + amount / speed, where 200000 counts as 2 per second: 990 + 100 /
    // 2 = 1040. The next row sends neither 'q' nor 'spd', yet expects 995 + (100 - 40) / 2 = 1025,
    // so it leans on the row before it and the order matters. A speed of 0 gives no end instead of
    // a division by zero.
    const struct {
        const char* march;
        int type, end;
    } cases[] = {
        {"'sType': 0, 'et': 1100", QUEUE_MARCH, 1100},
        {"'sType': 1, 'tType': 3, 'sdt': 990, 'q': 100, 'spd': 200000", QUEUE_MARCH_COLLECT, 1040},
        {"'sType': 1, 'tType': 3, 'collected': 40, 'changeCollectSpdTime': 995", QUEUE_MARCH_COLLECT, 1025},
        {"'sType': 1, 'tType': 3, 'spd': 0", QUEUE_MARCH_COLLECT, noEnd},
        {"'sType': 1, 'tType': 1", QUEUE_MARCH_STATION, noEnd},
        {"'sType': 1, 'tType': 8", QUEUE_MARCH_ASSIST, noEnd},
        {"'sType': 1, 'mType': 3, 'st': 1300", QUEUE_MARCH_RALLY, 1300},
        {"'sType': 1, 'mType': 4, 'st': 900, 'team': 'gone'", QUEUE_MARCH_STATION, noEnd},
    };
    // Has to come before the loop, because the cases give this same march a queue.
    add("'sType': 0");
    EXPECT_FALSE(queue()) << "a march without an owner is not the player's";
    for (const auto& each : cases) {
        add(std::string("'oType': 0, ") + each.march);
        EXPECT_EQ(queue()->type, each.type) << each.march;
        EXPECT_EQ(queue()->updateTime, each.end) << each.march;
    }
    EXPECT_GT(queue()->qid, QueueController::thirdBuilders);
}

// The client turns a march round by itself only when it can't stay at its target. At the arrival
// time 1010 it is still going out, and by 1012 it is on its way back with its start 5010 as the
// new target and 1040 as its end. The others keep waiting for the server, with target and end
// unchanged.
TEST_F(WorldRecords, OnlyMarchesThatCannotStayReturnByThemselves) {
    const std::pair<const char*, bool> cases[] = {
        {"'mType': 0, 'tType': 1", true},  {"'mType': 1, 'tType': 8", true},  {"'mType': 5, 'tType': 5", true},
        {"'mType': 0, 'tType': 8", false}, {"'mType': 3, 'tType': 1", false}, {"'mType': 7, 'tType': 3", false},
    };
    for (const auto& [fields, turns] : cases) {
        const MarchInfo& march = add(std::string("'oType': 0, 'sp': 5010, 'dp': 5040, 'et': 1010, ") + fields);
        setTime(1010);
        EXPECT_EQ(march.sType, MarchInfo::Out) << fields;
        setTime(1012);
        EXPECT_EQ(march.sType == MarchInfo::Back, turns) << fields;
        EXPECT_EQ(queue()->updateTime, turns ? 1040 : 1010) << fields;
        EXPECT_EQ(march.dp, turns ? 5010 : 5040) << fields;
    }
}

// The three legs take 10, 80 and 10 seconds, but the outer ones are walked twice as fast. The
// first covers about 3361 units, from -10000 to -6639, and half of the last one adds 1680 to 6639,
// which gives 8320 at 1095. Times before the start or after the end are held at the two end
// points.
TEST_F(WorldRecords, AMarchWalksItsLinesAndStopsAtItsTarget) {
    const Point middle(501 * 128, 144144 - 1000 * 72), from = middle + Point(-10000, 10), to = middle + Point(10000, 10);
    const MarchInfo& march = add("'st': 1000, 'et': 1100, 'mt2': [{'mt': 10}, {'mt': 80}, {'mt': 10}]");
    const std::pair<int, float> cases[] = {{990, -10000}, {1010, -6639}, {1050, 0}, {1095, 8320}, {1100, 10000}, {1500, 10000}};
    for (const auto& [time, x] : cases) {
        // Only the clock moves here and no frame runs, so nothing acts on the march's end while
        // the reference is in use.
        world->resetTime(time);
        EXPECT_NEAR(march.getCurrentPos(from, to).x - middle.x, x, 3) << time;
    }
}

TEST_F(WorldRecords, AnUpdateOfAnUnknownMarchIsDiscarded) {
    // No march 9 exists, its start lies far outside the other indexes used here, and it ends at
    // 1010. Moving on to 1020 would bring out a march that a handler had wrongly stored or
    // scheduled.
    const char* fields = "'uuid': '9', 'oType': 2, 'sType': 2, 'tType': 5, 'sp': 9999999, 'st': 1000, 'et': 1010, 'fight': 1";
    for (const auto handle :
         {&WorldMarchWinPush::handleResponse, &WorldMarchLosePush::handleResponse, &WorldMarchCancelPush::handleResponse,
          &WorldMarchSpeedUpPush::handleResponse, &WorldMarchDeletePush::handleResponse, &ResourceSpeedPush::handleResponse}) {
        // Each handler must also bear a push without any data.
        handle(nullptr);
        handle(row(fields));
        setTime(1020);
        EXPECT_TRUE(world->marches.empty());
    }
}

TEST_F(WorldRecords, NoHintShowsOnceTheSoldiersAreHome) {
    const struct {
        void (*handle)(Dictionary*);
        const char *title, *march;
    } cases[] = {
        {&WorldMarchWinPush::handleResponse, texts::targetReached, "'oType': 0, 'mType': 5, 'tType': 5, 'sType': 2, 'et': 1010"},
        {&WorldMarchPush::handleResponse, texts::troopsArrived, "'oType': 0, 'mType': 4, 'tType': 1, 'sType': 2, 'st': 1000, 'et': 1010"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.title);
        // Sends the push and looks for the hint two frames later, so the same message can be tried
        // with and without its march.
        const auto isTold = [&] {
            each.handle(row(std::string("'uuid': '7', ") + each.march));
            frames(2);
            return findText(scene(), lang(each.title)) != nullptr;
        };
        setTime(1000);
        add(each.march);
        EXPECT_TRUE(isTold());
        // Lets the first hint disappear, since otherwise the second search would find the old
        // text.
        seconds(3);
        setTime(1020);
        // The second half means something only if the march, due at 1010, is really gone by 1020.
        ASSERT_TRUE(world->marches.empty());
        EXPECT_FALSE(isTold());
        setTime(1030);
    }
}

TEST_F(WorldRecords, AMarchThatSetsOutCorrectsASmallDriftOfTheClock) {
    WorldMarchPush::handleResponse(row("'uuid': '7', 'sType': 1, 'mType': 3, 'st': 1030"));
    EXPECT_EQ(world->getTime(), 1000) << "the start time of a gathering rally does not set the clock";
    // The clock follows a start time that is moderately ahead. From 1000, a lead of 1 is ignored
    // as too small and a lead of 60 as too large, while 1030 is taken over. After that, 1010 lies
    // in the past and changes nothing.
    for (const auto& [start, time] : {std::pair(1001, 1000), {1060, 1000}, {1030, 1030}, {1010, 1030}}) {
        WorldMarchPush::handleResponse(row("'uuid': '7', 'st': " + std::to_string(start)));
        EXPECT_EQ(world->getTime(), time);
    }
}

TEST_F(WorldRecords, SoldiersOfARallyDoNotHideThoseWhoGuardItsCity) {
    // The rally 9 of an ally starts at `start`. March 7 takes part in it, march 8 guards the ally's city.
    for (const char* start : {"2000", "900"}) {
        const std::string isThere = "'oType': 0, 'tType': 1, 'sType': 1, 'dp': 5000, 'et': 3000, 'st': " + std::string(start);
        // March 7 stands before march 8 in the list and has the same target, so taking the first
        // match would give the wrong one. Both start times are tried, as the answer must hold
        // before and after the rally's start.
        world->initMarchInfo(row("'m': [{'uuid': '7', 'mType': 4, 'team': '9', " + isThere + "}, {'uuid': '8', 'mType': 6, " + isThere +
                                 "}, {'uuid': '9', 'oType': 1, 'mType': 3, 'sType': 0, 'sp': 5000, 'dp': 7000, 'et': 3000}]")
                                 ->arrayForKey("m"));
        ASSERT_TRUE(world->findStationed(5000)) << start;
        EXPECT_EQ(world->findStationed(5000)->uuid, "8") << start;
    }
}

TEST_F(WorldRecords, MarchesAndJobsCorrectBothClocks) {
    data()->setWorldTime(1000);
    WorldMarchPush::handleResponse(row("'uuid': '7', 'st': 1030"));
    EXPECT_EQ(now(), 1030);
    queues()->addQueueInfo(row("'qid': 20000, 'type': 0, 'startTime': 1045, 'updateTime': 1100"), 5);
    EXPECT_EQ(world->getTime(), 1045);
    queues()->addQueueInfo(row("'qid': 20000, 'type': 0, 'startTime': 1046, 'updateTime': 1100"), 5);
    EXPECT_EQ(now(), 1046) << "a new job has no more than its full time left";
    WorldMarchPush::handleResponse(row("'uuid': '7', 'st': 1020"));
    EXPECT_EQ(world->getTime(), 1046) << "a late message does not set the clock back";
    // A new log-in sets the game's clock some frames before the map's.
    data()->setWorldTime(1080);
    // 1070 is ahead of the map's 1046 but behind the game's 1080, so comparing it with the map's
    // clock alone would set the game back.
    WorldMarchPush::handleResponse(row("'uuid': '7', 'st': 1070"));
    EXPECT_EQ(now(), 1080) << "nor does it during a log-in";
}

TEST_F(WorldRecords, StaminaRecoversUpToItsMaximum) {
    WorldConfig& config = data()->worldConfig;
    config.monsterCount = 10;
    config.monsterInterval[0] = 300;
    config.monsterInterval[1] = 2;
    setTime(5000);
    EXPECT_EQ(world->stamina, -1) << "the server has sent no stamina yet";
    world->resetStaime(7, 5000);
    // Every full 300 seconds add 2, counted from 5000: still 7 at 5298 and 9 at 5300. At 5602 two
    // intervals would make 11, which is cut to the maximum of 10.
    for (const auto& [time, stamina] : {std::pair(5298, 7), {5300, 9}, {5301, 9}, {5602, 10}, {9000, 10}}) {
        setTime(time);
        EXPECT_EQ(world->stamina, stamina) << time;
    }
}

TEST_F(WorldRecords, KingdomsLieOnASpiral) {
    world->parseServerList(row("'list': [{}, {}, {}, {}, {}, {}, {}, {}, {}]"));
    std::string cells;
    // Each cell is x and y written without a separator, which is readable only while both are
    // single digits.
    for (const ServerListInfo& kingdom : world->kingdoms) cells += std::to_string(kingdom.x) + std::to_string(kingdom.y) + " ";
    // The first kingdom is the centre at 3,4 and the next eight run round it, which fills a square
    // of three by three. A tenth kingdom needs another ring, and this moves the centre down to y
    // 6, so positions depend on the length of the list.
    EXPECT_EQ(cells, "34 33 23 24 25 35 45 44 43 ");
    EXPECT_EQ(world->kingdoms[0].picture, 5);
    world->parseServerList(row("'list': [{}, {}, {}, {}, {}, {}, {}, {}, {}, {}]"));
    EXPECT_EQ(world->kingdoms[0].y, 6);
}

TEST_F(WorldRecords, ChosenSoldiersWaitForTheirOwnMarch) {
    TroopsController* troops = TroopsController::getInstance();
    troops->saveBattle();
    // The soldiers are saved once for all rows, so the one that uses them up, an attack setting
    // out, must come last.
    const std::pair<const char*, bool> news[] = {{"'mType': 1, 'sType': 0", true},
                                                 {"'mType': 2, 'sType': 0", true},
                                                 {"'mType': 0, 'sType': 2", true},
                                                 {"'mType': 0, 'sType': 0", false}};
    for (const auto& [march, waits] : news) {
        WorldMarchPush::handleResponse(row(std::string("'uuid': '7', 'oType': 0, 'st': 1000, 'et': 1100, ") + march));
        EXPECT_EQ(troops->battleSaved, waits) << march;
    }
}

TEST_F(WorldRecords, EachMarchTakesItsOwnSoldiers) {
    TroopsController* troops = TroopsController::getInstance();
    std::vector<Outcome> requests;
    for (const char* kind : {"107000", "107100"}) {
        data()->armyList[kind].free = 50;
        troops->battleSoldiers = {{kind, 20}};
        troops->saveBattle();
        // The request has to remember its own soldiers at this point, because the next round
        // replaces battleSoldiers while the first is still unanswered.
        requests.push_back(world->outcomeOfMarch({}));
    }
    const auto left = [] { return std::pair(data()->armyList["107000"].free, data()->armyList["107100"].free); };
    // Granting takes 20 of the 50 soldiers of the first kind only. The push of the march must not
    // take them a second time, nor touch the second request, and a failed request takes none.
    requests[0].grant();
    EXPECT_EQ(left(), std::pair(30, 50));
    WorldMarchPush::handleResponse(row("'uuid': '7', 'oType': 0, 'st': 1000, 'et': 1100"));
    EXPECT_EQ(left(), std::pair(30, 50));
    requests[1].fail();
    EXPECT_EQ(left(), std::pair(30, 50));
}

TEST_F(WorldRecords, TutorialMarchesEndWithTheServersList) {
    world->addGuideData();
    EXPECT_EQ(world->marches.size(), 3u);
    EXPECT_EQ(world->getCurrentMarchCount(), 0);
    // An empty answer is a list without marches, so the three guide marches, which never counted
    // as the player's, are dropped.
    TimeUpMarchProcesser::getInstance()->requestDataBack(Dictionary::create());
    EXPECT_TRUE(world->marches.empty());
}

TEST_F(WorldRecords, RecalledSoldiersCauseNoAttackWarnings) {
    EnemyInfoController* tower = watchtower();
    // Rebuilds the list on each call because the removal empties it. The uid is 900 + type, so the
    // returned text tells which kinds of enemy are left.
    const auto warned = [&](bool onlyAttacks) {
        tower->enemies.clear();
        for (const int type : {MethodBattle, MethodScout, MethodRally, MethodReinforce}) {
            EnemyInfo& enemy = tower->enemies.emplace_back();
            enemy.uid = std::to_string(900 + type);
            enemy.type = type;
            enemy.defPoint = 5010;
        }
        tower->removeHeadingFor(5010, onlyAttacks);
        std::string left;
        for (const EnemyInfo& enemy : tower->enemies) left += enemy.uid + " ";
        return left;
    };
    EXPECT_EQ(warned(true), "901 906 ");
    EXPECT_EQ(warned(false), "");
}

TEST_F(WorldRecords, AnEnemyIsReadWithItsPlacesAndSoldiers) {
    // If 'xy' and 'type' were read too, the sum would be 9 + 3 + 5 = 17.
    const EnemyInfo bare(row("'uid': '4', 'arrivalTime': 9, 'xy': 5, 'type': 3"));
    EXPECT_EQ(bare.arrivalTime + bare.type + bare.point, 9) << "an enemy without a name has only an arrival time";
    // A place is y * 1001 + x: 345357 = 345 * 1001 + 12. A 'monsterLevel' replaces the level even
    // when it is 0. The entry 5 is no object and is skipped, and of two entries for one army the
    // later count stands, giving 3 and not 5.
    const EnemyInfo enemy(
        row("'name': 'Ann', 'xy': 345357, 'defXy': 1003, 'level': 4, 'monsterLevel': 0,"
            "'soldiers': [{'armyId': 1, 'count': 2}, 5, {'armyId': 1, 'count': 3}]"));
    EXPECT_EQ(enemy.attPointText + enemy.defPointText, " x:12, y:345 x:2, y:1");
    EXPECT_EQ(enemy.level, 0);
    EXPECT_EQ(enemy.soldiers, (std::map<int, int>{{1, 3}}));
}

TEST_F(WorldRecords, TroopsAreGroupedByTheirSender) {
    // The members are appended to the sender's own fields, so they must begin with a comma. The
    // text returned is the total, then each group's number with the name of its first entry.
    const auto groupsOf = [](const std::string& members) {
        MarchDetailInfo march;
        march.setInfo(row("'uid': 'a', 'name': 'Ann', 'totalTroops': 50, 'soldiers': [{'count': 50}]" + members));
        std::string text = std::to_string(march.totalTroops);
        for (const auto& [group, kinds] : march.soldiers) text += " " + std::to_string(group) + kinds[0].name;
        return text;
    };
    EXPECT_EQ(groupsOf(""), "50 2Ann");
    EXPECT_EQ(groupsOf(", 'members': [{'uid': 'b', 'name': 'Bob', 'soldiers': [{'count': 1}]}]"), "50 2Bob 3Ann");
    // Group 1 is kept for the leader, and the others are numbered from 2, with the sender after
    // the members. Here Ann is herself a member, so her own 50 are not added and the total becomes
    // 1 + 2 = 3 instead of the 50 that was sent.
    EXPECT_EQ(groupsOf(", 'members': [{'name': 'Bob', 'soldiers': [{'count': 1}]},"
                       "{'uid': 'a', 'name': 'Ann', 'soldiers': [{'count': 2, 'leader': true}]}]"),
              "3 1Ann 2Bob");
}

TEST_F(WorldRecords, TerritoryUpdatesReachOnlyTheirTile) {
    WorldCityInfo& tile = world->tileAt(5010);
    // The start time arrives in milliseconds and is kept in seconds, so 7000 becomes 7.
    TerritoryInformationPush::handleResponse(row("'params': {'pointId': 5010, 'startTime': 7000, 'owner': {'name': 'Ann'}}"));
    EXPECT_EQ(tile.territory.startTime, 7);
    EXPECT_EQ(tile.areaOwner.name, "Ann");
    TerritoryInformationPush::handleResponse(row("'params': {'pointId': 5012, 'uuid': '8'}"));
    // The one entry is tile 5010, created by tileAt() above. The update for 5012 must add neither
    // a tile nor a march.
    EXPECT_EQ(world->tiles.size() + world->marches.size(), 1u);

    // The command accepts only the answer for its own point, so an answer to the same command for
    // another tile is left alone.
    const Ref<CommandBase> command = adopt(new WorldTowerCreateCommand(5010, "u"));
    EXPECT_FALSE(command->handleRecieve(row("'cmd': 'territory.turret.create', 'params': {'point': 5012}")));
    EXPECT_TRUE(command->handleRecieve(row("'cmd': 'territory.turret.create', 'params': {'point': 5010}")));
}

}
}
