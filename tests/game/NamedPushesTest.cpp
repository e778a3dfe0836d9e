// Tests pushes in dictionary form. The local server never sends most of them.

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/controller/facebook/SocialController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/model/world/MonsterSearchResultInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/receive/city/CityPushes.h"
#include "Classes/view/popup/world/moving/CityCrashView.h"
#include "tests/support/Answers.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

// Tests start in the city with its dialogs removed, so a dialog found later comes from a push. A
// failed ASSERT in SetUp() makes GoogleTest skip the test body.
class NamedPushes : public RoadStage {
protected:
    void SetUp() override {
        ASSERT_TRUE(enterCity());
        rest();
        popups()->removeAllPopupView();
    }
    // Wraps the fields the way the common entry point expects them: push("al.point.push", a row
    // with alliancePoint 80) becomes {cmd: al.point.push, params: {alliancePoint: 80}}.
    static void push(const char* name, Dictionary* params) { PushBase::handleResponse(rowOf({{"cmd", name}, {"params", params}})); }
};

Array* only(Dictionary* row) {
    Array* rows = Array::create();
    rows->addObject(row);
    return rows;
}

// Rows share the model and depend on their order: the picture version for "another" expects the 7
// from the row before, and the shop update for "theirs" expects the 70 points from the update for
// "ours". Both show that a push for someone else is ignored.
TEST_F(NamedPushes, ChangeTheModel) {
    PlayerInfo& player = data()->playerInfo;
    const std::string lord = data()->generals.begin()->first;
    constexpr int item = 200202;
    player.setAllianceId("ours");
    const auto stock = [] { return toolInfo(item).allianceStock; };
    const auto points = [&] { return player.allianceInfo->alliancePoint; };
    // The value is fetched through a function because it has to be read after the push, while
    // expected is computed when the table is built. So miner + 1 in the last row starts from the
    // count before any push and checks for a rise of exactly one.
    const struct {
        const char* name;
        Dictionary* params;
        std::function<long long()> read;
        int expected;
    } cases[] = {
        {"push.picVer.update", rowOf({{"uid", player.uid}, {"picVer", 7}}), [&] { return player.picVer; }, 7},
        {"push.picVer.update", rowOf({{"uid", "another"}, {"picVer", 8}}), [&] { return player.picVer; }, 7},
        {"player.info", rowOf({{"battleWin", 41}}), [&] { return player.battleWin; }, 41},
        {"push.bs", rowOf({}), [] { return defaults()->getIntegerForKey("email_Confirm"); }, 1},
        {"genInfo.push", rowOf({{"general", only(rowOf({{"uuid", lord}, {"level", 9}}))}}),
         [&] { return data()->generals.at(lord)->level; }, 9},
        {"army.food", rowOf({{"food", 123}}), [] { return data()->resourceInfo.amount(ResourceType::Food); }, 123},
        {"army.open", rowOf({{"id", 107009}, {"free", 4}}), [] { return data()->armyList.at("107009").free; }, 4},
        {"fort.open", rowOf({{"id", 107909}}), [] { return data()->fortList.at("107909").isArmy; }, false},
        {"lord.recover.energy", rowOf({{"energy", 33}}), [] { return data()->energy; }, 33},
        {"push.stamina.rollback", rowOf({{"stamina", 44}, {"lastStaminaTime", now() * 1000.0}}), [] { return world()->stamina; }, 44},
        {"push.item.add", rowOf({{"itemId", item}, {"count", 12}, {"uuid", "i"}}), [] { return toolInfo(item).getCNT(); }, 12},
        {"al.shop.update", rowOf({{"allianceId", "ours"}, {"goodsId", item}, {"num", 6}, {"alliancePoint", 70}}), stock, 6},
        {"al.shop.update", rowOf({{"allianceId", "theirs"}, {"goodsId", item}, {"num", 1}, {"alliancePoint", 1}}), points, 70},
        {"al.point.push", rowOf({{"alliancePoint", 80}}), points, 80},
        {"mine.help.push", rowOf({{"time", 5}, {"name", "Ann"}}), [] { return SocialController::getInstance()->miner; },
         SocialController::getInstance()->miner + 1}};
    for (const auto& [name, params, read, expected] : cases) {
        push(name, params);
        EXPECT_EQ(read(), expected) << name;
    }
}

// An empty string means that nothing was posted, and data follows the name, as in
// msg_facebook_help_change{fId=f}. The picture version has a limit: 3000000 posts nothing, 3000001
// does. A mine.call.push without "fId" posts nothing either.
TEST_F(NamedPushes, PostNotifications) {
    RecordedNotifications recorded{"LoginInitError",           "UserBindOK",          "chat_ban", "msg_add_alliance_event",
                                   "msg_facebook_help_change", "MSG_UPLOADIMAGE_BACK"};
    const std::string self = data()->playerInfo.uid;
    const std::tuple<const char*, Dictionary*, const char*> cases[] = {
        {"init.error", rowOf({}), "LoginInitError"},
        {"push.bs", rowOf({}), "UserBindOK"},
        {"push.picVer.update", rowOf({{"uid", self}, {"picVer", 3000000}}), ""},
        {"push.picVer.update", rowOf({{"uid", self}, {"picVer", 3000001}}), "MSG_UPLOADIMAGE_BACK"},
        {"push.chat.ban", rowOf({{"uid", "u"}, {"banTime", 5}}), "chat_ban"},
        {"push.al.event", rowOf({{"t", 1}}), "msg_add_alliance_event"},
        {"mine.call.push", rowOf({{"fId", "f"}}), "msg_facebook_help_change{fId=f}"},
        {"mine.call.push", rowOf({{"fbName", "Ann"}}), ""}};
    for (const auto& [name, params, told] : cases) {
        push(name, params);
        // Taking must also empty the record, or the row that expects "" would still see UserBindOK
        // from the row before.
        EXPECT_EQ(recorded.take(), told) << name;
    }
}

TEST_F(NamedPushes, SomePushesOpenADialog) {
    // Test the notice about the reward first: after the others, it would wait until their dialogs are closed.
    const std::pair<const char*, std::string> cases[] = {
        {"push.adreward", lang(texts::advertisementRewardArrived)},
        {"push.world.march.compete", lang(texts::reachedPlaceBeforeYou, "Ann", " (X:5 Y:7) ")},
        {"push.user.off", lang(texts::loggedInElsewhere)},
        {"push.user.gm.off", lang(texts::connectionLost)}};
    for (const auto& [name, message] : cases) {
        // Each push gets the same fields, though only the expected text of
        // push.world.march.compete contains them. The target is sent as a tile index and shown as
        // coordinates: the index of {5, 7} becomes " (X:5 Y:7) ".
        push(name, rowOf({{"userName", "Ann"}, {"targetPoint", WorldController::getIndexByPoint({5, 7})}}));
        frames(2);
        EXPECT_EQ(question(), message) << name;
    }
    // The director is a singleton, so a pause left behind here would last into later tests.
    Director::getInstance()->resume();
}

TEST_F(NamedPushes, ChangeTilesOfTheMap) {
    ASSERT_TRUE(goToWorld());
    int index = 0;
    // The owner has to be a known player, because the resource protection checked below is stored
    // with the player and not with the tile. The loop does not stop at a match, so the last one
    // wins.
    for (const auto& [place, each] : world()->tiles)
        if (world()->players.count(each.owner)) index = place;
    // The pointer is used again after several pushes, so their handlers have to update the tile in
    // place; replacing it would leave the pointer dangling.
    const WorldCityInfo* tile = world()->findTile(index);
    ASSERT_TRUE(tile);
    // The key of the tile index differs between pushes: "i" here, "id" for the relic, "pointId"
    // for the others below.
    push("push.world.resource.prt", rowOf({{"i", index}, {"pt_resource", now() + 60}}));
    EXPECT_EQ(world()->players.at(tile->owner).resourceProtectEnd, now() + 60);
    push("push.world.relic.reset.time", rowOf({{"id", index}, {"rt", 99}}));
    EXPECT_EQ(tile->battleInfo.resetTime, 99);

    data()->functionOn3K7 = 1;
    // The push gives startTime in milliseconds and the model keeps seconds, so 5000 becomes 5. The
    // times in the two pushes above are stored as sent.
    push("push.territory.turret.update", rowOf({{"pointId", index}, {"curDef", 12}, {"startTime", 5000}}));
    EXPECT_EQ(tile->territory.defence, 12);
    EXPECT_EQ(tile->territory.startTime, 5) << "in seconds";
    push("push.territory.resource.update", rowOf({{"pointId", index}, {"tq", 800}}));
    EXPECT_EQ(tile->territory.totalAmount, 800);

    // Created only now, so that the pushes above leave nothing in the record.
    RecordedNotifications recorded{"worldAllianceRefresh"};
    push("push.world.al.flush", rowOf({{"pointId", index}}));
    EXPECT_EQ(recorded.take(), "worldAllianceRefresh");
}

/// Sends pushes without their fields. Error lines and reports of the sanitizers also fail this test.
TEST_F(NamedPushes, EmptyPushesChangeNothing) {
    ASSERT_TRUE(goToWorld());
    // Without this switch, pushes about turrets are ignored.
    data()->functionOn3K7 = 1;
    // The tuple holds copies. With references, as from std::tie, both sides of the later
    // comparison would show the current state and always be equal. For containers the size is
    // compared, not the entries.
    const auto holdings = [] {
        return std::tuple(data()->playerInfo.gold, data()->playerInfo.name, data()->armyList.size(), data()->generals.size(),
                          world()->marches.size(), toolInfo(200202).getCNT());
    };
    // Taken after goToWorld(), so that marches loaded on the way do not count as a change.
    const auto before = holdings();
    // clang-format off
    for (const char* name : {
             "init", "player.info", "player.rank", "push.al.fight.bulletin", "alliance.affair", "push.chat", "push.chat.ban",
             "genInfo.push", "push.al.science", "army.up", "tavern.push", "army.open", "fort.open", "push.pcounter", "defence.push",
             "task.push", "push.achieve.complete", "achieve.push", "push.daily.quest", "affairs.push",
             "push.item.add", "push.item.del", "push.businessman.refresh", "push.pay", "exchange.new",
             "act.score.gcm", "push.score.update", "push.monster.attack", "push.act.time",
             "push.kingdom.res", "push.kingdom.throne.owner", "push.kingdom.throne.owner.countdown", "push.kingdom.winner",
             "push.kingdom.trebuchet.att", "push.enemy.report", "push.world.explore", "push.world.march.add", "push.world.tower",
             "push.world.get", "push.world.mv", "push.world.relic.finish", "world.refresh",
             "push.territory.create", "push.territory.resource.create", "push.territory.resource.cancel",
             "push.territory.resource.update", "push.territory.turret.create", "push.territory.turret.cancel",
             "push.territory.turret.update"}) {
        // clang-format on
        PushBase::handleResponse(rowOf({{"cmd", name}}));
        // The line above sends the push without any "params"; this one sends an empty dictionary,
        // in which each lookup finds nothing. A handler has to cope with both.
        push(name, rowOf({}));
        frames(2);
        EXPECT_EQ(holdings(), before) << name;
    }
}

TEST_F(NamedPushes, OffersAreShownInThePlayersLanguage) {
    // The offer carries the number of a text and a plain amount, which become words in the
    // player's language and "1,500". The id is sent as a number but looked up as a string.
    push("exchange.new", rowOf({{"exchange", only(rowOf({{"id", 9103}, {"nameId", 103255}, {"gold_doller_num", 1500}}))}}));
    const GoldExchangeItem* offer = GoldExchangeItem::find("9103");
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->name, lang(texts::harvestChest));
    EXPECT_EQ(offer->gold_doller, "1,500");
}

TEST_F(NamedPushes, SockEventMessagesAreAppended) {
    christmas()->socksHistory = "a";
    // The separator is written only together with a message: "a" and "b" give "a|b", and the push
    // without "msg" adds no trailing "|".
    for (Dictionary* params : {rowOf({{"msg", "b"}}), rowOf({})}) push("push.sock.new", params);
    EXPECT_EQ(christmas()->socksHistory, "a|b");
}

TEST_F(NamedPushes, BuildingCounterUpdatesTheResourceBar) {
    RecordedNotifications recorded{"city_resources_update"};
    // Goes straight to the handler, so no "cmd" is needed. The counter is the notification's data
    // and follows its name in the record.
    UpBuildingsPush::handleResponse(rowOf({{"params", rowOf({{"counter", 3}})}}));
    EXPECT_EQ(recorded.take(), "city_resources_update3");
}

TEST_F(NamedPushes, DestroyedCityIsCovered) {
    push("push.world.user.crash", rowOf({}));
    frames(2);
    EXPECT_TRUE(shown<CityCrashView>());
}

// The field "t" selects the text: 0 a fight, 1 a found item, 2 lost troops, 3 found resources. A
// fight is won if "fr" is 1; without "fr" it is lost, and a missing "exp" reads as "0". In the
// last row the types "0|3" come with one value, 40, so only type 0 appears, followed by " * 40 ".
TEST_F(NamedPushes, ExplorationResultsAreNumberedTexts) {
    const auto nameOf = [](const char* id) { return CCCommonUtils::getNameById(id); };
    const std::pair<Dictionary*, std::string> cases[] = {
        {rowOf({{"t", 0}, {"fr", 1}, {"npcId", 107000}, {"exp", 5}}),
         lang(texts::youWon) + lang(texts::fightGaveExperience, nameOf("107000"), "5")},
        {rowOf({{"t", 0}, {"npcId", 107000}}), lang(texts::youWereBeaten) + lang(texts::fightGaveExperience, nameOf("107000"), "0")},
        {rowOf({{"t", 1}, {"itemId", 200202}}), lang(texts::yourTroopsFound, nameOf("200202"))},
        {rowOf({{"t", 2}, {"dead", rowOf({{"107000", 3}})}}), lang(texts::youLostTroops, nameOf("107000") + " * 3 ")},
        {rowOf({{"t", 3}, {"resType", "0|3"}, {"resValue", "40"}}),
         lang(texts::yourTroopsFound, CCCommonUtils::getResourceNameByType(0) + " * 40 ")}};
    // Serves as both list index and step number, counted from 0, so the results have to be empty
    // at the start and each find has to be appended at the end.
    int kept = 0;
    for (const auto& [find, words] : cases) {
        world()->addMonsetResearchInfo(find, false);
        EXPECT_EQ(world()->monsterSearchResults->at<MonsterSearchResultInfo>(kept)->message,
                  lang(texts::explorationStep, std::to_string(kept)) + words);
        ++kept;
    }
}

}
}
