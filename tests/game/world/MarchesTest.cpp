// Marches from start to end, with the real client and the local server compared at each step.
#include "server/world/Marches.h"

#include <numeric>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/city/QueueController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/troops/TroopsController.h"
#include "Classes/controller/world/EnemyInfoController.h"
#include "Classes/controller/world/TimeUpMarchProcesser.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/account/PlayerListInfo.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/model/mail/MailGroups.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/alliance.h"
#include "Classes/net/request/kingdom.h"
#include "Classes/net/request/world.h"
#include "Classes/view/popup/mail/reports/content/MailContentView.h"
#include "DseWorldPush.pb.h"
#include "engine/run/Clock.h"
#include "server/Neighbours.h"
#include "server/alliance/Alliances.h"
#include "server/kingdom/Court.h"
#include "server/kingdom/Court.pb.h"
#include "server/world/Land.h"
#include "server/world/OwnCity.h"
#include "server/world/Reports.h"
#include "server/world/Throne.h"
#include "server/worldTime.h"
#include "tests/support/Answers.h"

namespace game {
namespace {

// The expected results are built from these values: 100 gatherers carry 100 * 10 = 1000 wood, and
// all 600 carry 6000.
constexpr int footmen = 107000, atHome = 600, loadOfOne = 10;

// Runs marches with the real client against a local server. A test typically prepares the server's
// state with `change`, sends soldiers with `send`, moves the clock to the arrival with
// `waitUntil`, and ends with `waitUntilHome`, which also compares client and server. `world` and
// `march` read the client's side, `player` and `lastMail` the server's.
struct Marches : Answers {
    void SetUp() override {
        // These changes come before the log-in, so that the client starts with them. Without old
        // mails a test can tell that a march sent no report, and without wounded footmen the
        // soldiers can be counted from zero.
        change([](server::PlayerState& lord) {
            lord.mails.clear();
            lord.army[footmen].clear_hurt();
        });
        ASSERT_TRUE(logIn());
        settle();
    }

    static WorldController* world() { return WorldController::getInstance(); }
    static int home() { return WorldController::getIndexByPoint(world()->cityPoint); }
    // Returns the last entry of the client's marches, which must not be empty. The reference ends
    // with the march, so tests copy values such as the speed before the soldiers get home.
    static MarchInfo& march() { return world()->marches.rbegin()->second; }
    // Returns the type of the queue that the client keeps for the current march, or QUEUE_NONE
    // when there is no such queue.
    static int queueType() {
        const QueueInfo* queue = QueueController::find(queues()->getMarchQueueQid(march().uuid));
        return queue ? queue->type : QUEUE_NONE;
    }

    /// Returns the index of the first tile near the city for which `fits` holds, or 0. `fits` receives a row made by
    /// `ReceiveUtil::parseCityInfo`.
    int find(const std::function<bool(const Dictionary*)>& fits) {
        // The city's own tile is skipped, so a search for the player's name can find a field that
        // the soldiers hold.
        for (const Ref<Dictionary>& tile : look(home()))
            if (tile->intForKey("i") != home() && fits(tile)) return tile->intForKey("i");
        return 0;
    }
    int findCity(int level) {
        return find([level](const Dictionary* tile) { return tile->intForKey("t") == CityTile && tile->intForKey("l") == level; });
    }
    // Resource fields carry their resource in `t1`. Wood is 0, the same index as in the player's
    // `resources`.
    int findWood() {
        return find([](const Dictionary* tile) { return tile->intForKey("t") == ResourceFieldTile && tile->intForKey("t1") == 0; });
    }
    int findMonster(int id) {
        return find([id](const Dictionary* tile) { return tile->intForKey("t") == FieldMonsterTile && tile->intForKey("t1") == id; });
    }
    /// Returns a tile near the city where the generated map is always empty.
    static int openLand() { return home() + 3 + 2 * WorldController::mapWidth; }

    // Asks the server for the tiles around `centre` and returns their rows. The answer fills
    // `tiles` through a reference, so `settle` has to run before the function returns. A refused
    // request leaves the list empty.
    std::vector<Ref<Dictionary>> look(int centre, int kingdom = 1) {
        std::vector<Ref<Dictionary>> tiles;
        request::tilesAround(kingdom, centre, 1, 0, Outcome().granted([&](Object* answer) {
            const Array* points = static_cast<Dictionary*>(answer)->arrayForKey("points");
            for (unsigned i = 0; i < points->count(); ++i) tiles.emplace_back(points->dictAt(i));
        }));
        settle();
        return tiles;
    }
    // Sends footmen and lets the exchange with the server finish. It does not check that the march
    // has started, because some tests expect a refusal.
    void send(int tile, request::March::Kind kind, int soldiers) {
        request::startMarch({tile, kind, -1, "", {{footmen, soldiers}}});
        settle();
    }
    // Moves the clock to `time`. A time in the past does not turn the clock back; the call then
    // just settles.
    void waitUntil(double time) {
        engine::clock::advance(std::max(0.0, time - world()->getTime()));
        settle();
    }
    /// Moves the city at least `distance` x coordinates to the right. `distance` must be even.
    void moveCity(int distance = 8) {
        const int old = home();
        // A refused place leaves the city where it was, so the loop tries again 4 tiles further
        // until the city has moved.
        for (int place = old + distance; home() == old; place += 4) {
            request::moveCityForGold(place);
            settle();
        }
    }
    // Waits until the soldiers are home. The march must already be on its way back and must be the
    // last one the client knows, because the list has to be empty afterwards. The two extra
    // seconds leave room for the server to end the march and for the client to hear of it.
    void waitUntilHome() {
        ASSERT_EQ(march().sType, MarchInfo::Back);
        waitUntil(march().et + 2);
        EXPECT_TRUE(world()->marches.empty());
        expectAgreement();
    }
    // Compares what the client shows with what the server has saved: free footmen, wood and the
    // number of marches. The client's marches are counted in the world and again in the queues,
    // because these are separate records that could differ.
    void expectAgreement() {
        const server::PlayerState known = player();
        EXPECT_EQ(data()->armyList[std::to_string(footmen)].free, known.army.at(footmen).free());
        EXPECT_EQ(data()->resourceInfo.wood, known.resources[0]);
        EXPECT_EQ(world()->getCurrentMarchCount(), server::countOwnMarches(known));
        EXPECT_EQ(
            std::count_if(data()->queueList.begin(), data()->queueList.end(), [](const auto& each) { return each.second.isOfMarch(); }),
            server::countOwnMarches(known));
    }
    /// Makes the player and the first king members of the same alliance.
    void joinTheKing() {
        servers.game().changeRealm([](server::Realm& realm) {
            kept::Alliance& alliance = *realm.of<kept::Alliances>().mutable_all(0);
            const ExLiteUser king = server::firstKing(1);
            // The king may already be a member of this alliance, and must not be admitted twice.
            // The player is admitted without such a check, so a test calls this function once.
            if (server::alliances::allianceOf(realm, king.userid()) != &alliance) server::alliances::admit(realm, alliance, king);
            server::alliances::admit(realm, alliance, server::alliances::lordOf(realm.players.at(server::LocalServers::uid)));
        });
    }
    // Returns a copy, so a test can keep a report while later marches bring new mails. There must
    // be at least one mail.
    ExMail lastMail() const { return player().mails.rbegin()->second; }
    // Changes the state that the server keeps, not the client's data.
    void change(const std::function<void(server::PlayerState&)>& how) { servers.game().changePlayer(server::LocalServers::uid, how); }
};

using Kind = request::March;

TEST_F(Marches, GatherersBringTheirLoadHome) {
    const int field = findWood();
    const std::int64_t wood = player().resources[0];
    int pace = 0;
    // `find` serves as a loop here. At the field, the assignment inside the condition keeps the
    // field's speed, and a speed other than 0 ends the search.
    find([&](const Dictionary* tile) { return tile->intForKey("i") == field && (pace = tile->intForKey("spd")); });
    send(field, Kind::Gather, 100);
    ASSERT_EQ(world()->marches.size(), 1u);
    EXPECT_EQ(queueType(), QUEUE_MARCH);
    EXPECT_EQ(march().mt, world()->getMarchTime(march())) << "client and server calculate the same travel time";
    expectAgreement();

    waitUntil(march().et);
    EXPECT_EQ(queueType(), QUEUE_MARCH_COLLECT);
    EXPECT_TRUE(world()->findStationed(field));
    EXPECT_FLOAT_EQ(march().spd, static_cast<float>(pace / GatheringInfo::wireSpeed))
        << "the gathering speed is known before the march starts";
    EXPECT_EQ(find([](const Dictionary* tile) { return tile->stringForKey("o") == "Rowan"; }), field);

    // One second past the end, so that the server has closed the gathering and turned the march
    // round.
    waitUntil(march().getDigEndTime() + 1);
    EXPECT_FALSE(world()->findStationed(field));
    waitUntilHome();
    EXPECT_EQ(player().resources[0], wood + 1000);
    EXPECT_EQ(player().army.at(footmen).free(), atHome);
    EXPECT_EQ(lastMail().resourcemail().content(0).count(), 1000);
}

TEST_F(Marches, ANoticeSaysWhenTheFieldIsTaken) {
    constexpr int moreMarches = 731000, nothingGathered = 105931;
    // Without this science the player may have one march at a time, and the second one would be
    // refused.
    change([&](server::PlayerState& lord) { lord.sciences[moreMarches].set_level(1); });
    const int field = findWood();
    // Both marches go to the same field. The one that comes second finds it taken and gathers
    // nothing.
    for (int count = 0; count < 2; ++count) send(field, Kind::Gather, 100);
    ASSERT_EQ(world()->marches.size(), 2u);
    waitUntil(march().et + 1);
    ASSERT_FALSE(player().mails.empty());
    EXPECT_EQ(lastMail().titleid(), nothingGathered);
}

TEST_F(Marches, TakeTheAnnouncedTimeThroughTheBlackLand) {
    const auto at = [](int x, int y) { return x + y * WorldController::mapWidth; };
    std::vector<std::pair<int, int>> ways{{at(552, 1181), at(551, 819)}};
    // The loops add 11 columns by 10 rows of starting tiles with 3 targets each. That makes 330
    // ways, and 331 together with the long one above.
    for (int x = 425; x < 580; x += 15)
        for (int y = 870; y < 1130; y += 26)
            for (const int target : {at(440, 1010), at(520, 940), at(585, 1100)}) ways.emplace_back(at(x, y), target);
    for (const auto& [from, to] : ways) {
        // The server splits a way into lines and gives a time for each, while the client gives one
        // time for the whole. The sum must match exactly.
        const std::vector<int> lines = server::wayTimes(player(), from, to, server::Occupy, server::EmptyPoint);
        EXPECT_EQ(std::accumulate(lines.begin(), lines.end(), 0), world()->getMarchTime(from, to, OriginTile, MethodBattle, false, false))
            << "from " << from << " to " << to;
    }
}

TEST_F(Marches, RecalledGatherersBringWhatTheyHave) {
    const std::int64_t wood = player().resources[0];
    // All 600 soldiers go, so that their load is far from full when the recall comes 10 seconds
    // later.
    send(findWood(), Kind::Gather, atHome);
    waitUntil(march().et);
    waitUntil(world()->getTime() + 10);
    request::recallMarch(march().uuid);
    settle();
    EXPECT_EQ(march().actionMark, MarchInfo::Leave);
    // Copied now, because the march is gone once the soldiers are home. Ten seconds of gathering
    // bring about 10 times the speed, and the margin allows for 3 seconds more or less.
    const double speed = march().spd;
    waitUntilHome();
    EXPECT_NEAR(static_cast<double>(player().resources[0] - wood), 10 * speed, 3 * speed);
}

TEST_F(Marches, GatherersWhoBringNothingSendNoReport) {
    constexpr int stone = 3;
    const int field =
        find([](const Dictionary* tile) { return tile->intForKey("t") == ResourceFieldTile && tile->intForKey("t1") == stone; });
    ASSERT_TRUE(field);
    ASSERT_LT(loadOfOne, CCCommonUtils::getResourceLoadByType(stone)) << "one soldier cannot carry any stone";
    send(field, Kind::Gather, 1);
    // The march turns round on arrival, since a load of 10 does not hold one whole stone. That is
    // why no wait for the end of the gathering stands before `waitUntilHome`.
    waitUntil(march().et);
    waitUntilHome();
    EXPECT_TRUE(player().mails.empty()) << "a report of 0 would say that another player drove the soldier off";
}

TEST_F(Marches, IronHasTheSameWeightOnFieldAndMarchScreen) {
    constexpr int iron = 2;
    const int field =
        find([](const Dictionary* tile) { return tile->intForKey("t") == ResourceFieldTile && tile->intForKey("t1") == iron; });
    ASSERT_TRUE(field);
    send(field, Kind::Gather, atHome);
    waitUntil(march().et);
    // The 600 soldiers can carry 6000, and the quantity is that load divided by the weight of one
    // iron.
    EXPECT_EQ(march().q, loadOfOne * atHome / CCCommonUtils::getResourceLoadByType(iron));
}

TEST_F(Marches, GoodToolsSpeedUpGatheringInProgress) {
    constexpr int goodTools = 200427, delay = 20;
    change([&](server::PlayerState& lord) { lord.items[goodTools] = 1; });
    send(findWood(), Kind::Gather, atHome);
    waitUntil(march().et);
    // Both values are copied, because the tools change the live march. If 300 seconds of work
    // remain, 1.5 times the speed leaves 300 / 1.5 = 200.
    const double speed = march().spd, end = march().getDigEndTime();
    waitUntil(march().sdt + delay);
    items()->useTool(goodTools, 1);
    settle();
    EXPECT_FLOAT_EQ(march().spd, 1.5 * speed);
    EXPECT_NEAR(march().getDigEndTime() - world()->getTime(), (end - world()->getTime()) / 1.5, 2);
    waitUntil(march().getDigEndTime() + 1);
    waitUntilHome();
    // Faster work shortens the time but does not change the load, which is still 600 * 10 = 6000.
    EXPECT_EQ(lastMail().resourcemail().content(0).count(), 10 * atHome);
}

TEST_F(Marches, ASpeedUpThatGainsNothingStaysInTheBag) {
    constexpr int ridingCrop = 200261;
    send(openLand(), Kind::Occupy, 10);
    // One crop takes 60 seconds off a march. On a shorter march the first crop uses up all the
    // time there is, and a second one has nothing to gain.
    ASSERT_LT(march().et - march().st, 60);
    const int held = player().items.at(ridingCrop);
    // The two requests go out without a wait between them, so it is up to the server to notice
    // that the second crop is useless and to keep it in the bag.
    request::speedUpMarch(march().uuid, ridingCrop);
    request::speedUpMarch(march().uuid, ridingCrop);
    settle();
    EXPECT_EQ(player().items.at(ridingCrop), held - 1);
}

TEST_F(Marches, OnlyItemsSpeedUpOrRecallAMarchOnItsWay) {
    // A target about 100 columns away makes the march long enough to lose 60 seconds and still be
    // on its way.
    send(home() + 103 + 2 * WorldController::mapWidth, Kind::Occupy, 10);
    const int arrival = march().et;
    request::speedUpMarch(march().uuid, 200261);
    settle();
    EXPECT_EQ(march().et, arrival - 60);
    // Entering the world again brings the march from the server, so the next check covers the
    // server's values too.
    request::enterWorld();
    settle();
    EXPECT_EQ(march().mt, world()->getMarchTime(march())) << "a speed-up does not change the march's total time";
    // Without an item or gold, a recall has no effect on a march that is on its way out. It works
    // for soldiers who are at their target.
    request::recallMarch(march().uuid);
    settle();
    EXPECT_EQ(march().sType, MarchInfo::Out);

    waitUntil(march().st + 20);
    const std::int64_t gold = player().gold;
    // With 0 in place of an item, the recall is paid in gold.
    request::recallMarchWithItem(march().uuid, 0);
    settle();
    EXPECT_NEAR(march().mt, 20, 2) << "the way back takes as long as the march has travelled";
    EXPECT_LT(player().gold, gold);
    EXPECT_EQ(data()->playerInfo.gold, player().gold);
    waitUntilHome();
}

TEST_F(Marches, AHuntDoesNotDelayTheNextStaminaPoint) {
    const int stamina = world()->stamina, interval = WorldController::getStatmineIntervalTime();
    // Two waits of 0.6 intervals make 1.2, so one point is due. If the hunt restarted the count,
    // just 0.6 would have passed since then and the point would be missing. The result is the old
    // value, minus 5 for the hunt, plus 1.
    frames(1, interval * 0.6f);
    send(findMonster(700001), Kind::AttackMonster, 5);
    frames(1, interval * 0.6f);
    settle();
    EXPECT_EQ(player().energy, stamina - 5 + 1);
    EXPECT_EQ(world()->stamina, player().energy);
}

TEST_F(Marches, AHuntEndsWithVictoryOrDefeatButNoDead) {
    // Remove the infirmary. Without its beds, soldiers who fall in other fights die; those of a hunt must only be wounded.
    change([](server::PlayerState& lord) {
        for (auto& [id, building] : lord.buildings)
            if (building.type() == FUN_BUILD_HOSPITAL) building.set_level(0);
    });
    const int lair = findMonster(700001), stamina = world()->stamina;
    // This hunt is lost and the monster stays, so the larger march below can go to the same lair.
    send(lair, Kind::AttackMonster, 5);
    EXPECT_EQ(world()->stamina, stamina - 5);
    waitUntil(march().et);
    EXPECT_EQ(lastMail().monstermail().content(0).win(), MailMonsterInfo::Lost);
    waitUntilHome();

    send(lair, Kind::AttackMonster, 200);
    // Let the march become overdue before the server's push arrives. The client then sends a request, and gets the reply after the push.
    engine::clock::advance(march().et + 1 - world()->getTime());
    TimeUpMarchProcesser::getInstance()->sendRequest();
    settle();
    // The late reply must not undo what the push has brought: the march still shows the fight, and
    // the lair is still marked as changed.
    EXPECT_EQ(march().actionMark, MarchInfo::Fight);
    EXPECT_TRUE(world()->tileAt(lair).monsterLifeChanged);
    EXPECT_TRUE(lastMail().monstermail().content(0).killmonster());
    EXPECT_GT(lastMail().monstermail().content(0).atkrst().woundedcnt(), 0);
    EXPECT_EQ(lastMail().monstermail().content(0).atkrst().deadcnt(), 0);
    EXPECT_EQ(items()->getToolInfoById(200201).getCNT(), player().items.at(200201));
    // The beaten monster has left its lair, so the search finds another one or nothing.
    EXPECT_NE(findMonster(700001), lair);
    waitUntilHome();
}

TEST_F(Marches, AMissingMonsterIsReportedAndCostsNoStamina) {
    constexpr int monster = 700001;
    const int lair = findMonster(monster), stamina = player().energy;
    send(lair, Kind::AttackMonster, 5);
    ASSERT_EQ(player().energy, stamina - 5);
    // The monster disappears while the soldiers are on their way. The change is stored under
    // kingdom 1 and the lair's index, and it heals 9999 seconds from now, so the lair is still
    // empty on arrival.
    servers.game().changeRealm([&](server::Realm& realm) {
        kept::Land::Change& change = (*realm.of<kept::Land>().mutable_changes())[server::Land::keyOf(1, lair)];
        change.set_taken(9);
        change.set_heals_at(server::worldTime() + 9999);
    });
    waitUntil(march().et);
    ASSERT_FALSE(player().mails.empty());
    EXPECT_EQ(lastMail().monstermail().content(0).win(), MailMonsterInfo::Gone);
    EXPECT_EQ(lastMail().monstermail().content(0).monrst().monsterid(), monster) << "the report names the monster";
    // The 5 points paid at the start are given back, on the server and on the client.
    EXPECT_EQ(player().energy, stamina);
    EXPECT_EQ(world()->stamina, stamina);
    waitUntilHome();
}

TEST_F(Marches, GuardingAnAllysThroneKeepsTheShield) {
    joinTheKing();
    // State 340 with an end in the future is the player's shield.
    change([](server::PlayerState& lord) { lord.states[340].set_endtime(server::worldTime() + 9999); });
    // The first round has to end with its soldiers at home, or its march would be counted in the
    // size check of the second.
    for (const Kind::Kind kind : {Kind::ByTarget, Kind::StartRally}) {
        send(WorldController::throneIndex, kind, 100);
        ASSERT_EQ(world()->marches.size(), 1u) << kind;
        EXPECT_TRUE(server::isShielded(player())) << kind;
        // Wait for the start of the march, because a rally first gathers its participants.
        waitUntil(march().st + 1);
        waitUntil(march().et);
        EXPECT_EQ(march().sType, MarchInfo::AtTarget) << kind;
        request::recallMarch(march().uuid);
        settle();
        waitUntilHome();
    }
}

TEST_F(Marches, GuardsOfAThroneJoinItsKingAndLeaveAStranger) {
    joinTheKing();
    send(WorldController::throneIndex, Kind::ByTarget, 100);
    waitUntil(march().et);
    // Keeps the answer beyond the callback. It must prove to be an array before the cast below may
    // be used.
    Ref<Object> garrison;
    request::throneMarches(Outcome().granted([&](Object* answer) { garrison = answer; }));
    settle();
    ASSERT_TRUE(dynamic_cast<Array*>(garrison.get()));
    EXPECT_EQ(static_cast<Array*>(garrison.get())->count(), 2u) << "the king's soldiers and the player's";

    request::leaveAlliance("", player().uid);
    settle();
    // No recall is sent. Leaving the alliance must be enough to turn the soldiers round, and
    // `waitUntilHome` checks that they are on their way back.
    waitUntil(world()->getTime() + 1);
    waitUntilHome();
}

TEST_F(Marches, GuardsDoNotAttackAThroneThatStrangersHold) {
    joinTheKing();
    send(WorldController::throneIndex, Kind::ByTarget, 100);
    // The player leaves while the march is still travelling. On arrival the throne is in the hands
    // of strangers, and the soldiers return without a fight, so all 600 are free again.
    request::leaveAlliance("", player().uid);
    settle();
    waitUntil(march().et);
    waitUntilHome();
    EXPECT_EQ(player().army.at(footmen).free(), atHome);
}

TEST_F(Marches, ARecallThatComesTooLateCostsNothing) {
    change([](server::PlayerState& lord) { lord.items[itemIds::recall] = 1; });
    send(findWood(), Kind::Gather, 100);
    waitUntil(march().et);
    // At the target this request is refused: the item stays in the bag and the soldiers stay where
    // they are. `recallMarch` is the request that works there.
    request::recallMarchWithItem(march().uuid, itemIds::recall);
    settle();
    EXPECT_EQ(player().items.at(itemIds::recall), 1);
    EXPECT_EQ(march().sType, MarchInfo::AtTarget);
}

TEST_F(Marches, ANeighbourIsScoutedAndPlunderedAndTheShieldFalls) {
    change([](server::PlayerState& lord) { lord.states[340].set_endtime(static_cast<int>(engine::clock::seconds()) + 9999); });
    // The client gets its own end time, since `change` reaches the server's state and the test
    // wants to see the shield end on both sides.
    data()->playerInfo.protectEndTime = world()->getTime() + 9999;
    const int city = findCity(2);
    ASSERT_TRUE(city);
    request::scout(city + 1);
    settle();
    EXPECT_EQ(march().dp, city) << "any of its four tiles leads to the city";
    // The shield falls when the scouts set out, not when they arrive.
    EXPECT_EQ(data()->playerInfo.protectEndTime, 0);
    EXPECT_FALSE(server::isShielded(player()));
    waitUntil(march().et);
    EXPECT_EQ(lastMail().detectmail().armycnt(), 240);
    waitUntilHome();

    const std::int64_t wood = player().resources[0];
    send(city, Kind::ByTarget, atHome);
    EXPECT_TRUE(queues()->checkMarchStatus());
    waitUntil(march().et);
    const ExMail4Battle battle = lastMail().battlemail();
    EXPECT_TRUE(battle.win());
    EXPECT_EQ(battle.fighttype(), MailContentView::cityBattle);
    EXPECT_EQ(battle.defmaxarmy(), 240);
    // On the way back the client's march must hold the survivors that the report counts, not the
    // 600 who left.
    EXPECT_EQ(march().getSoldierCount(), battle.atkrst().leftcnt());
    // Adds up the loot in units of load: the amount of each resource times its weight.
    float weight = 0;
    for (int type = 0; type < battle.atkrst().res_size(); ++type)
        weight += static_cast<float>(battle.atkrst().res(type)) * CCCommonUtils::getResourceLoadByType(type);
    EXPECT_LE(weight, loadOfOne * battle.atkrst().leftcnt()) << "the soldiers carry no more than their load";
    waitUntilHome();
    EXPECT_EQ(player().resources[0], wood + battle.atkrst().res(0));
    const ExArmy army = player().army.at(footmen);
    // No soldier may get lost in the count: the free, the wounded and the dead add up to the 600
    // who left. This holds because SetUp removed the earlier wounded.
    EXPECT_EQ(army.free() + army.hurt() + battle.atkrst().deadcnt(), atHome);
    EXPECT_EQ(army.march(), 0);

    request::scout(city);
    settle();
    waitUntil(march().et);
    EXPECT_EQ(lastMail().detectmail().hasres(0), 0) << "a burning city has nothing left to plunder";
}

TEST_F(Marches, ScoutsReportATargetThatHasMovedAway) {
    request::scout(findCity(2));
    settle();
    // The name is read before the change, because the report must name the lord whom the scouts
    // set out to visit.
    const std::string neighbour = player().of<kept::Marches>().march(0).wire().tarpt().user().nickname();
    // This has the effect of a neighbour moving away: the march's target on the server becomes a
    // tile where nobody lives. The arrival time stays the same.
    change([](server::PlayerState& lord) { lord.of<kept::Marches>().mutable_march(0)->mutable_wire()->set_targridid(openLand()); });
    waitUntil(march().et);
    EXPECT_EQ(lastMail().detectmail().result(), server::FoundNobody);
    EXPECT_EQ(lastMail().sendername(), neighbour);
}

TEST_F(Marches, WhetstonesReduceLossesAndShowInTheReport) {
    constexpr int whetstones = 200411, attackOfAll = 10;
    // Runs one complete attack and returns its report. The free soldiers are set back to 600
    // afterwards, so that the second attack starts with as many as the first.
    const auto attack = [this] {
        send(findCity(3), Kind::ByTarget, atHome);
        waitUntil(march().et);
        const ExMail4Battle battle = lastMail().battlemail();
        waitUntilHome();
        change([](server::PlayerState& lord) { lord.army[footmen].set_free(atHome); });
        return battle;
    };
    // Reads the player's kills from the ranking. A player who is not listed counts as 0, as can
    // happen before the first fight.
    const auto kills = [this] {
        request::ranking(request::Ranking::PlayersByKills);
        settle();
        const auto& board = data()->playerRankList;
        const auto own = std::find_if(board.begin(), board.end(), [](const auto& row) { return row->uid == data()->playerInfo.uid; });
        return own == board.end() ? 0 : (*own)->armyKill;
    };
    const auto before = kills();
    const ExMail4Battle plain = attack();
    items()->useTool(whetstones, 1);
    settle();
    const ExMail4Battle boosted = attack();
    ASSERT_EQ(boosted.atkplayer(0).addprop_size(), 1);
    EXPECT_EQ(boosted.atkplayer(0).addprop(0).effid(), attackOfAll);
    EXPECT_EQ(boosted.atkplayer(0).addprop(0).value(), 20);
    EXPECT_GT(boosted.atkrst().killcnt(), plain.atkrst().killcnt());
    EXPECT_LT(boosted.atkrst().deadcnt() + boosted.atkrst().woundedcnt(), plain.atkrst().deadcnt() + plain.atkrst().woundedcnt());

    // `before` was read ahead of both attacks, so the difference must hold the kills of both
    // reports.
    EXPECT_EQ(kills() - before, unsigned(plain.atkrst().killcnt() + boosted.atkrst().killcnt()));
}

TEST_F(Marches, TheThroneIsTakenAndHeld) {
    // With 5000 soldiers at home, the size limit of a march decides about the next two requests,
    // not the number of soldiers. One soldier above the limit is refused, and exactly the limit is
    // accepted.
    change([](server::PlayerState& lord) { lord.army[footmen].set_free(5000); });
    const int most = TroopsController::getMaxSoilder();
    send(WorldController::throneIndex, Kind::ByTarget, most + 1);
    ASSERT_TRUE(world()->marches.empty());
    send(WorldController::throneIndex, Kind::ByTarget, most);
    EXPECT_EQ(march().lineTimes.size(), 2u) << "the march's path bends at the black land";
    EXPECT_NEAR(march().mt, world()->getMarchTime(march()), 10);
    waitUntil(march().et);
    EXPECT_EQ(queueType(), QUEUE_MARCH_ASSIST);
    // The client's tiles are filled from a new request, because `isSelfThrone` judges by the tile,
    // which has to show the new owner.
    for (const Ref<Dictionary>& tile : look(WorldController::throneIndex)) world()->tileAt(tile->intForKey("i")).setInfo(tile);
    EXPECT_TRUE(WorldController::isSelfThrone(world()->tileAt(WorldController::throneIndex)));

    request::recallMarch(march().uuid);
    settle();
    // Starts with an object instead of null. If no answer came, the variable would stay set and
    // the last check would fail, so null proves that the server answered with nothing.
    Ref<Object> garrison = Dictionary::create();
    request::throneMarches(Outcome().granted([&](Object* answer) { garrison = answer; }));
    settle();
    EXPECT_FALSE(garrison) << "no other lord holds the throne";
}

TEST_F(Marches, AThroneIsWonInThePlayersOwnKingdom) {
    constexpr int kingdom = 2;
    change([](server::PlayerState& lord) {
        // The server now places the player in kingdom 2. The victory must crown a king there and
        // leave kingdom 1 without a crowned one.
        lord.of<kept::Home>().set_kingdom(kingdom);
        lord.army[footmen].set_free(5000);
    });
    send(WorldController::throneIndex, Kind::ByTarget, TroopsController::getMaxSoilder());
    waitUntil(march().et);
    EXPECT_EQ(queueType(), QUEUE_MARCH_ASSIST) << "the soldiers guard the throne";
    // `changeRealm` is used here just to read the realm. ASSERT_TRUE leaves the lambda and not the
    // test, which is enough to keep a null `king` from being used.
    servers.game().changeRealm([](server::Realm& realm) {
        const kept::Holder* king = server::crownedKing(realm, kingdom);
        ASSERT_TRUE(king);
        EXPECT_EQ(king->lord().userid(), server::LocalServers::uid);
        EXPECT_FALSE(server::crownedKing(realm, 1));
    });
}

TEST_F(Marches, ARefusedMarchCostsNothing) {
    const int stamina = player().energy, lair = findMonster(700001);
    // Wrong in turn: one soldier more than there are, a negative number, no soldiers, gathering at
    // a monster, a hunt on empty land, an attack on the player's own city, and a tile index beyond
    // the map.
    const struct {
        int tile;
        Kind::Kind kind;
        int soldiers;
    } cases[] = {
        {lair, Kind::AttackMonster, atHome + 1}, {lair, Kind::AttackMonster, -5}, {lair, Kind::AttackMonster, 0}, {lair, Kind::Gather, 5},
        {openLand(), Kind::AttackMonster, 5},    {home(), Kind::ByTarget, 5},     {3000000, Kind::Occupy, 5},
    };
    RecordedNotifications recorded{"BATTLE_VIEW_MARCH_BACK"};
    for (const auto& each : cases) {
        send(each.tile, each.kind, each.soldiers);
        // No return may be announced for a march that has not started.
        EXPECT_EQ(recorded.take(), "") << each.tile << " " << each.soldiers;
        EXPECT_TRUE(world()->marches.empty()) << each.tile << " " << each.soldiers;
    }
    EXPECT_EQ(player().energy, stamina);
    EXPECT_EQ(player().army.at(footmen).free(), atHome);

    // The first march is accepted and takes the one place there is, so the hunt is refused
    // although its target is valid.
    send(openLand(), Kind::Occupy, 5);
    send(lair, Kind::AttackMonster, 5);
    EXPECT_EQ(world()->marches.size(), 1u) << "the player can have only one march";
    expectAgreement();
}

TEST_F(Marches, ContinueWhileTheConnectionIsLost) {
    const std::int64_t wood = player().resources[0];
    // Cuts the connection, lets `absence` seconds pass and connects again. The clock moves after
    // the server has seen the connection end, so events in between cannot reach the client as
    // pushes and have to come with the log-in. The earlier count of log-ins tells the new one
    // apart.
    const auto comeBackAfter = [this](int absence) {
        const int logIns = servers.game().requestCount("DceInit");
        NetManager::getInstance()->CloseConnect();
        ASSERT_TRUE(eventually([this] { return servers.game().connectionCount() == 0; }));
        engine::clock::advance(absence);
        NetManager::getInstance()->ReConnect();
        ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > logIns; }));
        settle();
        // Wait, because the client applies the log-in state in steps, one per frame.
        seconds(2);
        expectAgreement();
    };
    send(findWood(), Kind::Gather, atHome);
    // The soldiers arrive 5 seconds before the client is back, so it has to learn from the log-in
    // that the gathering has begun.
    comeBackAfter(static_cast<int>(march().mt) + 5);
    EXPECT_EQ(queueType(), QUEUE_MARCH_COLLECT);
    // 1000 seconds cover the rest of the gathering and the way back, so the full load of 600 * 10
    // = 6000 is home.
    comeBackAfter(1000);
    EXPECT_TRUE(world()->marches.empty());
    EXPECT_EQ(player().resources[0], wood + 6000);
}

TEST_F(Marches, ASilentServerIsAskedThreeTimes) {
    constexpr int refresh = 28;
    // Gives the march to the client alone. Its end is long past, so the client starts to ask the
    // server about it.
    feed<DseWorldPush>("type: 1 march { id: 77 marchType: 7 tarType: 3 user { nickName: 'Rowan' } finishTM: 5 }");
    // Four late answers are prepared, one more than the three requests expected, so a fourth
    // request would not be answered at once either.
    for (int i = 0; i < 4; ++i) servers.game().answerLate("DceWorldOpt", 100, refresh);
    // Five steps of 6 seconds leave time for more than three requests, so the client must have
    // stopped asking by itself.
    for (int i = 0; i < 5; ++i) waitUntil(world()->getTime() + 6);
    EXPECT_EQ(servers.game().requestCount("DceWorldOpt", refresh), 3);
    // The late answers are due by now, and the client can drop the march.
    waitUntil(world()->getTime() + 100);
    EXPECT_TRUE(world()->marches.empty()) << "the server knows of no such march";
    expectAgreement();
}

TEST_F(Marches, ALateReturnOnTheServerCausesFewRequests) {
    constexpr int refresh = 28;
    // The second column limits the requests for one return. A server that is 300 seconds late may
    // cause no more of them than one that is 9 seconds late.
    const struct { int secondsLate, mostQuestions; } cases[] = {{0, 1}, {4, 2}, {9, 3}, {300, 3}};
    const int soldiers = player().army.at(footmen).free();
    for (const auto& [late, mostQuestions] : cases) {
        send(findWood(), Kind::Gather, atHome);
        waitUntil(march().et);
        request::recallMarch(march().uuid);
        settle();
        // `finishtm` is the end that the client was told and `due` is when the server acts, so
        // this makes the server late without the client knowing. The capture is written `late =
        // late` because C++17 does not let a lambda capture a structured binding by its name.
        change([late = late](server::PlayerState& lord) {
            kept::March& own = *lord.of<kept::Marches>().mutable_march()->rbegin();
            own.set_due(own.wire().finishtm() + late);
        });
        // Both counts are taken after the recall, so that requests of the way out are not
        // included.
        const int asked = servers.game().requestCount("DceWorldOpt", refresh), greeted = servers.game().requestCount("DceSynUserData");
        waitUntil(march().et);
        seconds(25);
        EXPECT_GE(servers.game().requestCount("DceWorldOpt", refresh), asked + 1) << late;
        EXPECT_LE(servers.game().requestCount("DceWorldOpt", refresh), asked + mostQuestions) << late;
        EXPECT_LE(servers.game().requestCount("DceSynUserData") - greeted, 3) << late;
        // The client must give up the march even in the last case, when the server will not end it
        // for minutes.
        EXPECT_TRUE(world()->marches.empty()) << late;
        // After this wait the server has ended the march in the slowest case too, and the soldiers
        // must be free on both sides.
        waitUntil(world()->getTime() + late);
        EXPECT_EQ(data()->armyList[std::to_string(footmen)].free, soldiers) << late;
        expectAgreement();
    }
}

TEST_F(Marches, ANeighbourAttacks) {
    EnemyInfoController* tower = watchtower();
    change([](server::PlayerState& lord) {
        // With 10 soldiers of each kind the city cannot hold off the raid, and the checks below
        // need a lost battle.
        for (auto& [id, army] : lord.army) army.set_free(10);
        server::orderRaid(lord);
    });
    settle();
    ASSERT_EQ(tower->enemies.size(), 1u);
    EXPECT_TRUE(tower->ifBeingAttack());
    EXPECT_EQ(tower->enemies[0].uid, march().uuid);
    // The raid is in the client's list, so `march()` returns it, but it must not count as one of
    // the player's own marches.
    EXPECT_EQ(world()->getCurrentMarchCount(), 0);
    request::ignoreMarch(march().uuid);
    settle();
    ASSERT_EQ(tower->enemies.size(), 1u);
    // Ignoring a raid marks it and leaves it in the tower's list.
    EXPECT_TRUE(tower->enemies[0].hasIgnoredEnemy);

    const int defence = data()->cityDefValue;
    waitUntil(march().et);
    EXPECT_FALSE(lastMail().battlemail().win() || lastMail().battlemail().attackside());
    EXPECT_LT(data()->cityDefValue, defence);
    EXPECT_GT(data()->cityFireTime, world()->getTime());
    // Here the helper follows the raiders, whose march turns back after the battle.
    waitUntilHome();
    // Gives the tower a little more than a second to drop the raid from its list.
    seconds(1.1f);
    EXPECT_TRUE(tower->enemies.empty());
}

TEST_F(Marches, SuccessiveRaidsComeFromDifferentLords) {
    for (int raids = 0; raids < 2; ++raids) {
        change(server::orderRaid);
        settle();
    }
    // The second raid is ordered while the first is on its way, so both are stored at the same
    // time and their lords can be compared.
    const auto raids = player().of<kept::Marches>().march();
    ASSERT_EQ(raids.size(), 2);
    EXPECT_NE(raids[0].wire().user().userid(), raids[1].wire().user().userid());
}

TEST_F(Marches, ARaidTurnsBackWhenThePlayerJoinsItsLordsAlliance) {
    change(server::orderRaid);
    settle();
    const std::string raider = player().of<kept::Marches>().march(0).wire().user().userid();
    int id = 0;
    // The player can follow the raider into an alliance only if there is one, so a raider without
    // an alliance is put into the first. The id is carried out of the lambda for the request
    // below.
    servers.game().changeRealm([&](server::Realm& realm) {
        kept::Alliance* alliance = server::alliances::allianceOf(realm, raider);
        if (!alliance) server::alliances::admit(realm, *(alliance = realm.of<kept::Alliances>().mutable_all(0)), server::neighbour(raider));
        alliance->mutable_base()->set_recruit(true);
        id = alliance->id();
    });
    ASSERT_EQ(watchtower()->enemies.size(), 1u);
    // Let the raid travel for some seconds: its way home takes as long.
    engine::clock::advance(5);
    request::joinAlliance(std::to_string(id));
    settle();
    seconds(1.1f);
    EXPECT_TRUE(watchtower()->enemies.empty());
    EXPECT_EQ(player().of<kept::Marches>().march(0).wire().marchstate(), server::Homebound);
}

TEST_F(Marches, BeginnersAreLeftAloneWhateverTheyDo) {
    // Tells whether a raid gets planned at this castle level. It works on a copy of the player's
    // state, so the calls do not affect the server or each other. The planned raid is cleared
    // first, so a time above 0 comes from `expectRaid`. The won attack shows that a low level
    // protects even a lord who fights.
    const auto isExpected = [this](int castleLevel) {
        server::PlayerState lord = player();
        lord.buildings.begin()->second.set_level(castleLevel);
        lord.of<ExUserArea>().set_attackswin(1);
        lord.of<kept::Marches>().clear_next_raid();
        server::expectRaid(lord);
        return lord.of<kept::Marches>().next_raid() > 0;
    };
    // The limit lies between these two levels: raids begin with level 6.
    EXPECT_FALSE(isExpected(5));
    EXPECT_TRUE(isExpected(6));
}

TEST_F(Marches, TrapsAndDepotHoldOffARaid) {
    constexpr int pitfalls = 107900, built = 855;
    // Runs one raid from the order to the raiders' return and gives back the report. The soldiers
    // and the fire are reset before each raid, so that the wood and the traps added in between
    // make the difference.
    const auto raid = [this] {
        change([](server::PlayerState& lord) {
            for (auto& [id, army] : lord.army) army.set_free(10);
            lord.of<kept::Home>().clear_burns_until();
            server::orderRaid(lord);
        });
        settle();
        waitUntil(march().et);
        const ExMail4Battle battle = lastMail().battlemail();
        waitUntilHome();
        return battle;
    };
    const std::int64_t wood = player().resources[0];
    // `atkrst().win()` is the raiders' result, while `win()` of the report itself is the player's.
    // This raid succeeds and still takes no wood.
    ASSERT_TRUE(raid().atkrst().win());
    EXPECT_EQ(player().resources[0], wood) << "the depot protects all of the wood";
    // A million more wood exceeds what the depot protects, so the raiders can now take some.
    change([](server::PlayerState& lord) { lord.resources[0] += 1000000; });
    EXPECT_GT(raid().atkrst().res(0), 0);

    change([&](server::PlayerState& lord) {
        lord.traps[pitfalls].set_id(pitfalls);
        lord.traps[pitfalls].set_count(built);
    });
    const ExMail4Battle held = raid();
    EXPECT_TRUE(held.win());
    ASSERT_EQ(held.defplayer(0).trap_size(), 1);
    const ExFightArmy& traps = held.defplayer(0).trap(0);
    EXPECT_GT(traps.killcnt(), 0);
    // The kills of the traps and of each kind of soldiers must add up to the defender's total.
    int kills = traps.killcnt();
    for (const ExFightArmy& kind : held.defplayer(0).army()) kills += kind.killcnt();
    EXPECT_EQ(kills, held.defrst().killcnt());
    EXPECT_GT(traps.deadcnt(), 0);
    EXPECT_EQ(traps.deadcnt(), held.defrst().trapcost());
    // Traps that were used up are gone: 855 minus the lost ones must remain in the report, on the
    // server and on the client.
    EXPECT_EQ(traps.leftcnt(), built - traps.deadcnt());
    EXPECT_EQ(player().traps.at(pitfalls).count(), traps.leftcnt());
    EXPECT_EQ(data()->fortList.at(std::to_string(pitfalls)).free, traps.leftcnt());
}

TEST_F(Marches, TheWoundedWithoutABedDie) {
    const int beds = armies()->getMaxNumByType(ArmyController::Hospital);
    change([&](server::PlayerState& lord) {
        for (auto& [id, army] : lord.army) army.clear_hurt();
        // Leaves 3 beds free. Of those who fall in the attack, 3 are wounded and take these beds,
        // and the others die.
        lord.army[footmen].set_hurt(beds - 3);
        // Soldiers who are being healed need no bed.
        lord.army[footmen].set_cure(beds);
    });
    send(findCity(3), Kind::ByTarget, atHome);
    waitUntil(march().et);
    EXPECT_EQ(lastMail().battlemail().atkrst().woundedcnt(), 3);
    EXPECT_GT(lastMail().battlemail().atkrst().deadcnt(), 3);
    EXPECT_EQ(player().army.at(footmen).hurt(), beds);
}

TEST_F(Marches, TheCityMovesOnlyToFreeLandAndShakesOffItsAttacker) {
    const int old = home();
    // This place is too close to a neighbour's city to be free, so the move is refused.
    request::moveCityForGold(findCity(2) + 2);
    settle();
    EXPECT_EQ(home(), old);

    // The raid is ordered before the refused moves, so it is still coming when the city does move,
    // and that move must turn it back.
    change(server::orderRaid);
    settle();
    request::moveCityForGold(WorldController::throneIndex + 2);
    settle();
    EXPECT_EQ(home(), old);
    // The item is taken away first, to show that the request alone does not move the city.
    change([](server::PlayerState& lord) { lord.items.erase(200001); });
    request::moveCityWithItem(0, 200001);
    settle();
    EXPECT_EQ(home(), old) << "the player does not have the item";
    change([](server::PlayerState& lord) { lord.items[200001] = 1; });
    // With 0 as the place, the server chooses where the city goes.
    request::moveCityWithItem(0, 200001);
    settle();
    EXPECT_NE(home(), old);
    EXPECT_EQ(home(), player().gridId);
    EXPECT_FALSE(watchtower()->ifBeingAttack());
    EXPECT_EQ(march().sType, MarchInfo::Back);
}

TEST_F(Marches, SoldiersWhoAreOutComeHomeToTheCitysNewPlace) {
    // One item is enough for the three rounds, because the random move is refused and does not use
    // it up.
    change([](server::PlayerState& lord) { lord.items[200001] = 1; });
    for (const MarchInfo::State state : {MarchInfo::Out, MarchInfo::AtTarget, MarchInfo::Back}) {
        SCOPED_TRACE(state);
        const int old = home();
        send(findWood(), Kind::Gather, 100);
        if (state != MarchInfo::Out) waitUntil(march().et);
        if (state == MarchInfo::Back) {
            request::recallMarch(march().uuid);
            settle();
        }
        ASSERT_EQ(march().sType, state);
        const int arrival = march().et;
        request::moveCityWithItem(0, 200001);
        settle();
        ASSERT_EQ(home(), old) << "a random move needs all soldiers at home";
        // A move for gold to a chosen place is possible while soldiers are out.
        moveCity();
        ASSERT_NE(home(), old);
        EXPECT_EQ(march().sType, state);
        // The arrival time stays, although the distance between city and field has changed.
        EXPECT_EQ(march().et, arrival);
        if (state != MarchInfo::Back) {
            // Here the new city has become the start of the march. On the way back it is the
            // destination, which is checked below for all three states.
            EXPECT_EQ(march().sp, home());
            // For soldiers who are already at the field this time is past, and the call just
            // settles.
            waitUntil(march().et);
            request::recallMarch(march().uuid);
            settle();
        }
        EXPECT_EQ(march().dp, home());
        waitUntilHome();
    }
}

TEST_F(Marches, ARecallAfterAMoveTakesAsLongAsTheWayBack) {
    send(findWood(), Kind::Gather, 100);
    moveCity(60);
    // Takes the travel time for the new distance and subtracts what is left until the arrival.
    // With 100 seconds in all and 30 left, the way back takes 70. Since the city moved during the
    // march, this differs from the time the soldiers have been out.
    const double wayBack = world()->getMarchTime(march()) - (march().et - world()->getTime());
    // A short way back would not stand out from the margin of 2 seconds below.
    ASSERT_GT(wayBack, 10);
    request::recallMarchWithItem(march().uuid, 0);
    settle();
    ASSERT_EQ(march().sType, MarchInfo::Back);
    EXPECT_NEAR(march().et - march().st, wayBack, 2);
    waitUntilHome();
}

TEST_F(Marches, SoldiersAndTheirLoadsComeAlongToAnotherKingdom) {
    const std::int64_t wood = player().resources[0];
    send(findWood(), Kind::Gather, 100);
    waitUntil(march().et + 10);
    // Tries places 4 tiles apart until the server accepts one. The sign of success is that
    // `isInitFinish` turns false, because the client then has to load its data again for the other
    // kingdom.
    for (int place = home() - 8; data()->isInitFinish; place += 4) {
        request::moveToKingdomWithItem(2, place, 200002);
        settle();
    }
    EXPECT_EQ(server::kingdomOf(player()), 2);
    // The soldiers do not march home first: they are free at once, and what they gathered in 10
    // seconds is added to the wood.
    EXPECT_EQ(player().army.at(footmen).free(), atHome);
    EXPECT_EQ(player().army.at(footmen).march(), 0);
    EXPECT_GT(player().resources[0], wood);
}

TEST_F(Marches, TheSecondKingdomHasItsOwnLandAndFavourites) {
    ASSERT_EQ(world()->kingdoms.size(), 2u);
    request::addFavourite(openLand(), FavoriteFriend, "Here");
    settle();
    // From here on the client looks at kingdom 2, and the next favourite is stored with that
    // number. The removal names kingdom 1, so the entry for the same tile in kingdom 2 must stay.
    data()->playerInfo.currentServerId = 2;
    // Collects the tiles in use in kingdom 2. A place for the city is accepted below when neither
    // it nor the tile one row before it is among them.
    std::set<int> taken;
    for (const Ref<Dictionary>& tile : look(home(), 2)) {
        EXPECT_NE(tile->stringForKey("o"), "Rowan");
        taken.insert(tile->intForKey("i"));
    }
    request::addFavourite(openLand(), FavoriteEnemy, "There");
    request::removeFavourite(1, openLand());
    settle();
    ASSERT_EQ(world()->favorites.size(), 1u);
    EXPECT_EQ(world()->favorites.begin()->second.serverId, 2);

    int place = home() - 8;
    while (taken.count(place) || taken.count(place - WorldController::mapWidth)) place += 4;
    request::moveToKingdomWithItem(2, place, 200002);
    ASSERT_TRUE(eventually([] { return !data()->isInitFinish; }));
    // The move leaves a choice of server for the next log-in. Both kingdoms are on the same test
    // server here, so the port does not change.
    ServerChoice choice;
    ASSERT_TRUE(choice.take());
    EXPECT_EQ(choice.port, std::to_string(servers.game().port()));
    ASSERT_TRUE(logIn());
    EXPECT_EQ(data()->playerInfo.serverId, 2);
    EXPECT_EQ(home(), place);
}

}
}
