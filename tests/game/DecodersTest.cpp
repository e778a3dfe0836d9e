/*
 * Checks how text-format messages become the dictionaries and model fields that the game reads.
 * decode() parses a text, hands the message and an empty row to one decoder and returns the row,
 * which show() turns into a string to compare; state() sends a whole DseInit through InitDataParse
 * instead. Some decoders also read or write GlobalData, so the fixture starts each test with a
 * fresh one, and tests that need holdings or an own uid set them before decoding. The last tests
 * build model objects from plain rows and read their fields.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/AllianceTerritoryInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/events/SeasonalRecords.h"
#include "Classes/model/lord/EquipmentInfo.h"
#include "Classes/model/lord/TrainInfo.h"
#include "Classes/receive/ReceiveUtil.h"
#include "Classes/receive/account/InitDataParse.h"
#include "DseInit.pb.h"
#include "tests/support/Answers.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

// The decoder's type is a template parameter so that both the functions of ReceiveUtil and lambdas
// fit. The decoder writes into the row it is given, so a key that it skips is missing from the
// result.
template <class Message, class Decoder>
Dictionary* decode(const std::string& text, Decoder decoder) {
    Dictionary* row = Dictionary::create();
    decoder(read<Message>(text), row);
    return row;
}

// GlobalData is dropped before and after each test, because decoders read totals and the own uid
// from it. ToolController is purged at the end as well, since one test sets the count of an item.
// In the table, 107000 and 107001 share arm 1; the march test relies on that.
struct Decoders : Stage {
    Decoders() {
        GlobalData::purgeData();
        data = GlobalData::shared();
        useTable("arms", R"(<row id="107000" arm="1"/><row id="107001" arm="1"/><row id="107100" arm="3"/>)");
    }
    ~Decoders() override {
        GlobalData::purgeData();
        ToolController::purgeData();
    }
    static Dictionary* state(const std::string& text) { return InitDataParse::makeDictionary(read<DseInit>(text)); }
    // A key that the decoder left out is expected to show as "null", as the cases for alliance and
    // exchange do.
    static std::string part(const std::string& text, const std::string& key) { return show(state(text)->objectForKey(key)); }
    GlobalData* data;
};

TEST_F(Decoders, DecodeBuildingsQueuesAndResources) {
    EXPECT_EQ(
        show(decode<ExQueue>("id: 20000 type: 9 itemID: 3 bldType: 403000 bldPos: 7 endTM: 5 updateStartTM: 1 updateTM: 2 hasHelp: true",
                             &ReceiveUtil::parseQueue)),
        "{qid=20000 uuid=20000 type=9 itemId=3 pos=7 bldType=403000 startTime=1 endTime=5 updateTime=2 isHelped=1}");
    // 5000000000 does not fit into 32 bits, so the comparison fails if the decoder narrows
    // effectTime to an int on the way.
    EXPECT_EQ(show(decode<ExBuilding>(
                  "id: 8 type: 413000 level: 2 pos: 101 opType: 2 store: 30 updatetime: 4 ProduceResTime: 5 EffectTime: 5000000000",
                  &ReceiveUtil::parseBuildingInfo)),
              "{itemId=413000 uuid=8 type=413000 pos=101 level=2 opType=2 store=30 updateTime=4 refreshTime=5 effectTime=5000000000}");
    // parseResourceInfo takes only the repeated field, so the lambda gives it the two arguments
    // that decode() passes.
    const auto resources = [](const DseInit& state, Dictionary* row) { ReceiveUtil::parseResourceInfo(state.res(), row); };
    // Four numbers leave the row empty rather than partly filled. Of six, the first five get their
    // keys in order and the sixth leaves no trace.
    EXPECT_EQ(show(decode<DseInit>("res: [1, 2, 3, 4]", resources)), "{}");
    EXPECT_EQ(show(decode<DseInit>("res: [1, 2, 3, 4, 5, 6]", resources)), "{wood=1 food=2 iron=3 silver=4 steel=5}");
}

TEST_F(Decoders, DecodeTheAllianceAndTheOwnRank) {
    const Dictionary* alliance =
        decode<ExAlliance>("id: 5 base { abbrName: 'ABC' rankName: ['Recruit', '', 'Knight'] }", &ReceiveUtil::parseAllianceInfo);
    EXPECT_EQ(alliance->stringForKey("abbr"), "ABC");
    // The position in the list decides the key: 'Knight' stands third and must stay rankthree
    // although the second name is empty. An empty name gives no key, and neither does a rank past
    // the end of the list.
    EXPECT_EQ(alliance->stringForKey("rankone") + alliance->stringForKey("rankthree"), "RecruitKnight");
    EXPECT_FALSE(alliance->has("ranktwo") || alliance->has("rankfour"));

    // The member decoder recognises the player by uid and then writes the rank into playerInfo.
    // The first message has the same name but uid 2, so the rank must stay 0; the second has uid 1
    // and sets it to 4.
    data->playerInfo.uid = "1";
    data->playerInfo.name = "Ann";
    decode<ExLiteUser>("userID: '2' nickName: 'Ann' allianceRank: 5", &ReceiveUtil::parseAllianceMemberInfo);
    EXPECT_EQ(data->playerInfo.allianceInfo->rank, 0) << "another player with the same name";
    decode<ExLiteUser>("userID: '1' nickName: 'Ann' allianceRank: 4", &ReceiveUtil::parseAllianceMemberInfo);
    EXPECT_EQ(data->playerInfo.allianceInfo->rank, 4);
}

TEST_F(Decoders, DecodeRewardsWithTheResultingTotals) {
    // Totals are these holdings plus the grant: items 2 + 3 = 5, gold 10 + 100 = 110, exp 20 + 5 =
    // 25, food 30 + 7 = 37. Both decoders are expected to report the same totals one after the
    // other, so neither may add the grant to the holdings.
    items()->getToolInfoById(200).setCNT(2);
    data->playerInfo.gold = 10;
    data->playerInfo.exp = 20;
    data->resourceInfo.food = 30;
    const auto list = [](auto parse, const std::string& text) {
        Array* rewards = Array::create();
        parse(read<ExReward>(text), rewards);
        return show(rewards);
    };
    // The position in res is the resource: the 0 in front gives no entry, and the 7 behind it
    // becomes type 1.
    const std::string grant = "item { id: 200 count: 3 } money: 100 res: [0, 7] exp: 5";
    EXPECT_EQ(
        list(&ReceiveUtil::parseRewardInfo, grant),
        "[{type=7 value={count=5 num=3 itemId=200}} {type=5 value=100 total=110} {type=6 value=5 total=25} {type=1 value=7 total=37}]");
    // Here the item entry holds the granted count 3 instead of the new total, and exp comes before
    // money.
    EXPECT_EQ(list(&ReceiveUtil::parseRewardInfoEx, grant),
              "[{type=7 value={count=3 itemId=200}} {type=6 value=5 total=25} {type=5 value=100 total=110} {type=1 value=7 total=37}]");
    // An amount of zero gives no entry, and an expTotal in the message wins over the computed 20 +
    // 5 = 25.
    EXPECT_EQ(list(&ReceiveUtil::parseRewardInfo, "money: 0 exp: 5 expTotal: 120"), "[{type=6 value=5 total=120}]");
}

TEST_F(Decoders, DecodeMarchesAndIncomingEnemies) {
    const Dictionary* march = decode<ExWorldMarch>(
        "id: 9 marchState: 3 army { armyID: 107000 count: 5 } army { armyID: 107100 count: 1 } BLandSecs: [4, 8]"
        "subMarch { army { armyID: 107001 count: 2 } } tarPT { res { initValue: 5 costValue: 2 } user { userID: '7' } }",
        &ReceiveUtil::parseMarchInfo);
    // The 5 of 107000 and the 2 of 107001 from the subMarch belong to the same arm, so they join
    // into 7 under the first id. armId is the table's arm minus one: 1 gives 0 and 3 gives 2.
    EXPECT_EQ(show(march->objectForKey("army")), "[{armId=0 itemId=107000 total=7} {armId=2 itemId=107100 total=1}]");
    // tq is initValue minus costValue, 5 - 2 = 3, and the target user is 7, so the joined string
    // also pins sType to 1.
    EXPECT_EQ(march->stringForKey("sType") + march->stringForKey("tq") + march->stringForKey("targetUserId"), "137");
    EXPECT_EQ(show(march->objectForKey("mt2")), "[{mt=4} {mt=8}]");
    EXPECT_FALSE(march->has("empty") || march->has("team") || march->has("targetAlnId"));
    const Dictionary* mixed = decode<ExWorldMarch>("army { armyID: 107000 } army { armyID: 107001 }", &ReceiveUtil::parseMarchInfo);
    EXPECT_EQ(mixed->arrayForKey("army")->count(), 2u) << "kinds of the same arm are summed up only in marches of several lords";

    const std::string enemy =
        "marchID: 3 arrivalTime: 100 march { finishTM: 50 startTM: 20 army { armyID: 107000 count: 4 } tradeRes { res: [0, 6] } }";
    const Dictionary* single = decode<ExWatchtower>(enemy, &ReceiveUtil::parseEnemyInfo);
    // The duration comes from the march itself, 50 - 20 = 30; arrivalTime has no part in it.
    EXPECT_EQ(single->intForKey("marchTime"), 30);
    EXPECT_EQ(show(single->objectForKey("tradeRes")), "[{t=1 v=6}]");
    EXPECT_FALSE(single->has("team") || single->has("et"));
    // The first atkUser leads the rally and is left out of the team, while the list atkMarch
    // begins with the lord after him. So the 2 soldiers belong to A, and B's totalTroops reads as
    // an empty string.
    const Dictionary* rally =
        decode<ExWatchtower>(enemy +
                                 "fight { alnFightType: 1 atkUser { nickName: 'Lead' } atkUser { nickName: 'A' } atkUser { nickName: 'B' }"
                                 "atkMarch { army { armyID: 107000 count: 2 } } }",
                             &ReceiveUtil::parseEnemyInfo);
    const Array* team = rally->arrayForKey("team");
    ASSERT_EQ(team->count(), 2u);
    EXPECT_EQ(team->dictAt(0)->stringForKey("name") + team->dictAt(0)->stringForKey("totalTroops"), "A2");
    EXPECT_EQ(team->dictAt(1)->stringForKey("name") + team->dictAt(1)->stringForKey("totalTroops"), "B")
        << "a lord whose march is not in the list has no soldiers";
}

TEST_F(Decoders, DecodeTheInitialState) {
    // A research reads the row with id plus level, so 700100 at level 2 uses 700102. Both effects
    // named there get the first number of para2, which makes 101 add up to 5 + 3 = 8 and leaves
    // 102 at 5. 700300 has no level, reads its own row and adds nothing because para2 is empty.
    useTable(
        "science",
        R"(<row id="700102" para1="101|102" para2="5|9"/><row id="700201" para1="101" para2="3"/><row id="700300" para1="101" para2=""/>)");
    // A guide step is kept if its row names a next step, as 3070100 does. 3070900 has an empty
    // next, and 0 and 3079999 have no row, so these three become empty.
    useTable("guide", R"(<row id="3070100" next="3070200"/><row id="3070900" next=""/>)");
    struct Case {
        const char *state, *key, *value;
    };
    // The cases with an empty state fix the defaults. In the last two, soldiers with id 0 are
    // skipped, and the hospital leaves out id 1, which has neither hurt nor cured soldiers.
    const Case cases[] = {
        {"guideStep: 0", "guideStep", ""},
        {"guideStep: 3079999", "guideStep", ""},
        {"guideStep: 3070900", "guideStep", ""},
        {"guideStep: 3070100", "guideStep", "3070100"},
        {"threeDays {} threeDays {}", "threeday", "{open=0}"},
        {"", "popupinfo", "{type=0 id=0}"},
        {"", "lord", "{levelUp=1 pveLevel=0}"},
        {"", "alliance", "null"},
        {"", "exchange", "null"},
        {"energy { speed: 300 }", "dataConfig", "{monster_interval=1;300}"},
        {"science { id: 700100 level: 2 } science { id: 700200 level: 1 } science { id: 700300 }", "effect", "{101=8 102=5}"},
        {"army { id: 0 free: 3 hurt: 2 } army { id: 1 free: 4 } army { id: 2 hurt: 5 cure: 6 }", "hospital", "[{id=2 dead=5 heal=6}]"},
        {"army { id: 0 free: 3 } army { id: 1 free: 4 march: 5 }", "army", "[{id=1 free=4 march=5 level=0 train=0}]"},
    };
    for (const Case& each : cases) EXPECT_EQ(part(each.state, each.key), each.value) << each.state << " " << each.key;
}

TEST_F(Decoders, DecodeTheServersConstants) {
    data->playerMaxParams[3] = 4;
    CCCommonUtils::initOperation(
        19, state("energy { speed: 300 }"
                  "dataCfg { key: 'cd_time' k1: '60' k2: '30' k3: '90' } dataCfg { key: 'cd_cost' k1: '5' k2: '1' }"
                  "dataCfg { key: 'language' k1: '3;4' } dataCfg { key: 'player_max' }"
                  "dataCfg { key: 'resource_cost' k1: '250' k5: '10|20' k6: '1|2' } dataCfg { key: 'worldmap_pvenum' k12: '7' }"
                  "dataCfg { key: 'alliance_cost' k7: '7' k10: '10' } dataCfg { key: 'monster' k1: '9' }"));
    // Times and costs come out in ascending order, so 30 still stands beside 1 and 60 beside 5.
    // The third time, 90, has no cost and is dropped.
    EXPECT_EQ(data->cdTimes, (std::vector<int>{30, 60}));
    EXPECT_EQ(data->cdCosts, (std::vector<int>{1, 5}));
    // The two marks that were sent fill the front and the others are 1. A player_max without
    // values puts 99999 into the first three places and leaves the fourth at the 4 set above.
    EXPECT_EQ(std::vector<int>(data->languageMarks, data->languageMarks + 4), (std::vector<int>{3, 4, 1, 1}));
    EXPECT_EQ(std::vector<int>(data->playerMaxParams, data->playerMaxParams + 4), (std::vector<int>{99999, 99999, 99999, 4}));
    // Rates are sent in thousandths, so 250 becomes 0.25. k5 is split into the steps and must not
    // turn up among the rates.
    EXPECT_EQ(data->resourceGoldRates, (std::map<std::string, float>{{"k1", 0.25f}}));
    EXPECT_EQ(data->resourceGoldSteps, (std::vector<std::string>{"10", "20"}));
    EXPECT_EQ(data->worldConfig.pveNumbers, (std::map<int, int>{{12, 7}}));
    // The index does not simply follow the number in the key: k7 lands at 6, but k10 lands at 7.
    EXPECT_EQ(data->allianceCost[6], 7);
    EXPECT_EQ(data->allianceCost[7], 10);
    EXPECT_EQ(data->worldConfig.monsterCount, 9);
    EXPECT_EQ(data->worldConfig.monsterInterval[0], 300);
    EXPECT_EQ(data->feedMaxCount, 3) << "a constant that the server does not send keeps its value";
}

TEST_F(Decoders, EquipmentBonusesEndAtTheFirstGap) {
    // Since show2 is missing, show3 is not read. Materials do not end at a gap: material3 counts
    // although there is no material2. A material is written as id and count, so "7;2" stands for
    // two of 7.
    const auto sword = adopt(new EquipmentInfo(
        rowOf({{"show1", "a"}, {"show3", "c"}, {"num1", "1.5"}, {"para1", "2|3"}, {"material1", "7;2"}, {"material3", "8;1"}})));
    EXPECT_EQ(sword->showTexts, (std::map<int, std::string>{{1, "a"}}));
    EXPECT_EQ(sword->numValues, (std::map<int, float>{{1, 1.5f}}));
    EXPECT_EQ(sword->paraValues[1], (std::vector<float>{2, 3}));
    EXPECT_EQ(sword->materialCounts, (std::map<int, int>{{7, 2}, {8, 1}}));
}

TEST_F(Decoders, PaidTrainingPlacesStayOpenOnceOpened) {
    EXPECT_TRUE(adopt(new TrainInfo(rowOf({{"cost", 0}})))->isOpen);
    // The end of a training place is given in milliseconds, while getWorldTime() counts seconds.
    const double inAnHour = (data->getWorldTime() + 3600) * 1000.0;
    // For a place with a cost, an end of 0 or in the future opens it and -1 does not. The second
    // update sends -1 to all three: it must not close an opened place, and as it has no genUid,
    // the earlier one must remain.
    for (const auto& [end, opens] : {std::pair{0.0, true}, {inAnHour, true}, {-1.0, false}}) {
        const auto place = adopt(new TrainInfo(rowOf({{"cost", 5}})));
        place->updateTrainInfo(rowOf({{"end", end}, {"genUid", "g"}}));
        place->updateTrainInfo(rowOf({{"end", -1}}));
        EXPECT_EQ(place->isOpen, opens) << end;
        EXPECT_EQ(place->genUid, "g");
    }
}

TEST_F(Decoders, SnowballRecordKeepsAtMostTenPrices) {
    SnowBallActivityInfo snow;
    snow.ballCount = 4;
    // Milliseconds are cut to whole seconds, 2000000000999 to 2000000000. The row has no ball
    // count, so the 4 must survive. Twelve prices are offered, and index 9 is the tenth; the
    // single entry of expArr leaves the next threshold at 0.
    snow.parse(rowOf(
        {{"refreshTime", 2000000000999LL}, {"goldArr", numbersOf(std::vector<int>(12, 7))}, {"expArr", numbersOf(std::vector<int>{3})}}));
    EXPECT_EQ(std::pair(snow.refreshTime, snow.ballCount), std::pair(2000000000, 4));
    EXPECT_EQ(std::tuple(snow.goldCosts[9], snow.expThresholds[0], snow.expThresholds[1]), std::tuple(7, 3, 0));
}

TEST_F(Decoders, TerritoryUpdatesWithoutNameKeepTheCount) {
    const auto territory = adopt(new AllianceTerritoryInfo);
    // owner becomes true because the key is present, even though its value is 0.
    territory->parseInfo(rowOf({{"name", "Keep"}, {"count", 2}, {"pointId", 5}, {"owner", 0}}));
    EXPECT_EQ(std::tuple(territory->count, territory->pointId, territory->owner), std::tuple(2, 5, true));
    // Without a name the new count 3 is ignored, yet the missing pointId and owner fall back to 0
    // and false.
    territory->parseInfo(rowOf({{"count", 3}}));
    EXPECT_EQ(std::tuple(territory->count, territory->pointId, territory->owner), std::tuple(2, 0, false));
}

}
}
