/*
 * Checks how answers and pushes about the player change the client's data and which notifications
 * they post. Some tests send requests to the local game server and wait until an observer has
 * counted the result. Others hand a built message straight to its receiver and can check at once.
 * The fixture logs in and enters an empty scene before each test.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/lord/GeneralInfo.h"
#include "Classes/net/PushBase.h"
#include "Classes/net/request/lord.h"
#include "Classes/receive/lord/PlayerReceives.h"
#include "DsePlayerModify.pb.h"
#include "DsePlayerPush.pb.h"
#include "tests/support/GameStage.h"
#include "tests/support/Tables.h"

namespace game {
namespace {

/// An empty scene for these tests. They cannot run in the loading scene, because the game announces no new levels there.
SceneEntry s_scene(SCENE_ID_GUI, [](int) { return Layer::create(); });

/// Observer that counts callbacks and notifications and keeps the last argument.
struct Listener : Object {
    void hear(Object* object) {
        ++count;
        dictionary = dynamic_cast<Dictionary*>(object);
    }
    int count = 0;
    Ref<Dictionary> dictionary;
};

// The observers are registered in the constructor, before SetUp logs in, so their counts include
// whatever the log-in posts. The tests compare with exact counts and so rely on the log-in posting
// none of the observed names.
class PlayerChanges : public GameStage {
protected:
    PlayerChanges() {
        for (const char* name :
             {"changeNameBack", "msg_change_player_NAME", "msg_change_player_pic", "PlayerLevelup", "levelUp.reward.delay"}) {
            heard[name] = adopt(new Listener);
            CCSafeNotificationCenter::sharedNotificationCenter()->addObserver(heard[name].get(), &Listener::hear, name);
        }
    }
    void SetUp() override {
        ASSERT_TRUE(logIn());
        scenes()->doInitScene(SCENE_ID_GUI, false, true, false, -1);
    }
    // The name must be one of those registered in the constructor. For another name the map would
    // insert an empty reference, and reading its count would fail.
    int count(const char* name) { return heard[name]->count; }
    Outcome callback() { return Outcome(listener.get()).granted(&Listener::hear); }

    std::map<std::string, Ref<Listener>> heard;
    Ref<Listener> listener = adopt(new Listener);
    GlobalData* data = GlobalData::shared();
};

TEST_F(PlayerChanges, OnlyAGrantedNameChangesThePlayer) {
    const std::string old = data->playerInfo.name;
    // A refused rename still posts changeNameBack. That tells the test that the answer has
    // arrived, so the unchanged name is a real result and not just an early look.
    servers.game().refuseNext("DcePlayerModify", 5, 1);
    request::rename("Robin", 0);
    ASSERT_TRUE(eventually([&] { return count("changeNameBack") == 1; }));
    EXPECT_EQ(data->playerInfo.name, old);
    EXPECT_EQ(count("msg_change_player_NAME"), 0);

    // The answer for a free name has no "exist" entry at all, so its absence is what counts.
    request::checkName("Robin", callback());
    ASSERT_TRUE(eventually([&] { return listener->count == 1; }));
    EXPECT_FALSE(listener->dictionary->has("exist"));
    request::rename("Robin", 500);
    ASSERT_TRUE(eventually([&] { return count("msg_change_player_NAME") == 1; }));
    EXPECT_EQ(data->playerInfo.name, "Robin");
    EXPECT_EQ(data->playerInfo.gold, player().gold);
}

TEST_F(PlayerChanges, PortraitProfileAndLevelRewardAreAnswered) {
    request::changePortraitWithItem(3);
    ASSERT_TRUE(eventually([&] { return count("msg_change_player_pic") == 1; }));
    EXPECT_EQ(data->playerInfo.getPic(), "g026.png");

    // An unknown uid must be answered too, with an errorCode, or the caller would wait forever.
    request::profile("nobody", callback());
    ASSERT_TRUE(eventually([&] { return listener->count == 1; }));
    EXPECT_TRUE(listener->dictionary->has("errorCode"));
    request::profile(data->playerInfo.uid, callback());
    ASSERT_TRUE(eventually([&] { return listener->count == 2; }));
    EXPECT_EQ(listener->dictionary->stringForKey("name"), data->playerInfo.name);

    // The server and the client both start at 3. The granted reward then raises the client's value
    // to 4.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) { there.rewardedLevel = 3; });
    data->lordLevelUp = 3;
    request::collectLevelReward(3);
    ASSERT_TRUE(eventually([&] { return data->lordLevelUp == 4; }));
    EXPECT_EQ(count("levelUp.reward.delay"), 1) << "the next level's reward waits";
}

TEST_F(PlayerChanges, RunningItemsStayWhenTheirListIsRefused) {
    ToolController* items = ToolController::getInstance();
    // Effects 340 and 341 lead through the status rows to goods 1 and 2, which share type2 5.
    // Effect 999 has no row and must be skipped.
    useTable("status", R"(<row id="500000" effect="340"/><row id="500001" effect="341;9"/>)");
    useTable("goods", R"(<row id="1" type="4" para1="500000" type2="5"/><row id="2" type="4" para1="500001" type2="5"/>)");
    DsePlayerModify reply;
    reply.set_type(41);
    for (int effect : {340, 341, 999}) {
        ExState& state = *reply.add_state();
        // Each end time lies as many seconds ahead as the effect's number, so kind 5 has
        // candidates of 340 and 341 seconds and must keep the later one.
        state.set_id(effect);
        state.set_endtime(data->getWorldTime() + effect);
    }
    PlayerModifyReceive::handleResponse(reply, -1);
    ASSERT_EQ(items->statusTimes.size(), 1u) << "both effects come from items of one kind";
    EXPECT_EQ(CCCommonUtils::getSpeedEffectTime(5), 341);
    // The refused reply has an empty list. Read as a normal answer, it would mean that no item
    // runs any more and would clear the times.
    reply.Clear();
    reply.set_type(41);
    reply.set_ret(20000);
    PlayerModifyReceive::handleResponse(reply, -1);
    EXPECT_TRUE(CCCommonUtils::hasSpeedEffect(5));
}

TEST_F(PlayerChanges, ALevelUpdateChangesOnlyWhatItNames) {
    GeneralInfo& lord = *data->generals.begin()->second;
    const int attack = lord.att;
    DsePlayerPush push;
    // The level is sent but unchanged, so the experience is taken over without announcing a
    // level-up.
    push.set_level(data->playerInfo.level);
    push.set_exp(77);
    push.set_maxexp(900);
    PlayerPushReceive::handleResponse(push);
    EXPECT_EQ(data->playerInfo.exp, 77);
    EXPECT_EQ(count("PlayerLevelup"), 0);
    push.set_level(data->playerInfo.level + 1);
    push.set_defence(12);
    PlayerPushReceive::handleResponse(push);
    EXPECT_EQ(count("PlayerLevelup"), 1);
    EXPECT_EQ(lord.level, data->playerInfo.level);
    EXPECT_EQ(lord.defence, 12);
    EXPECT_EQ(lord.att, attack) << "the update has no attack value";

    const int level = data->playerInfo.level;
    // An unset number in a protobuf message reads as 0. The receiver has to test for presence, or
    // this update would set the level and the experience to 0.
    push.Clear();
    push.set_officenew(OfficeInfo::king);
    PlayerPushReceive::handleResponse(push);
    EXPECT_EQ(data->playerInfo.level, level) << "the update has no player level";
    EXPECT_EQ(data->playerInfo.exp, 77);
    EXPECT_EQ(data->playerInfo.officer, std::to_string(OfficeInfo::king));
}

TEST_F(PlayerChanges, ALevelUpdateAlsoArrivesAsANamedPush) {
    const int level = data->playerInfo.level + 1;
    PushBase::handleResponse(rowOf({{"cmd", "push.user.update"}, {"params", rowOf({{"level", level}, {"exp", 77}})}}));
    EXPECT_EQ(data->playerInfo.level, level);
    EXPECT_EQ(data->playerInfo.exp, 77);
    // A push without params must change nothing: the count stays at the 1 from the push before.
    PushBase::handleResponse(rowOf({{"cmd", "push.user.update"}}));
    EXPECT_EQ(count("PlayerLevelup"), 1);
}

TEST_F(PlayerChanges, TheWarForTheThroneIsAnnounced) {
    WorldController* world = WorldController::getInstance();
    // The war starts in 903 seconds. After two seconds 901 are left and no hint is due; after
    // four, 899 are left and the mark of 900 has been passed.
    world->activities[0] = {1, static_cast<int>(world->getTime()) + 903, 0, 2};
    const auto hasHint = [] { return engine::living::report().find("FlySystemUpdateHint") != std::string::npos; };
    seconds(2);
    EXPECT_FALSE(hasHint());
    seconds(2);
    EXPECT_TRUE(hasHint()) << "a hint shows 15 minutes before the war";
    seconds(60);
    EXPECT_FALSE(hasHint());
    // One frame of 350 seconds jumps from about 839 seconds before the war to about 489, so no
    // frame sees the mark of 600 itself.
    frames(1, 350);
    seconds(1.5f);
    EXPECT_TRUE(hasHint()) << "a hint shows ten minutes before the war, even if the clock is read late";
}

}
}
