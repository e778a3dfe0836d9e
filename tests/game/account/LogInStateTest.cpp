/*
 * Checks how the client's model is filled by the server's log-in state, renewed by a reconnect and
 * emptied by a log-out. Objects at namespace scope register recording steps with the game and a
 * hook with the local server; the steps write into a shared list, and flags switch the hooks on.
 * Several tests log in, disturb one side and compare model and server, while others hand states or
 * constants directly to the parsers. The list and the flags outlive a test, so a test has to clear
 * or reset what it uses.
 */
#include <sstream>

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/controller/mail/MailController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/InitSteps.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/account/PushSettingInfo.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/net/NetManager.h"
#include "Classes/receive/account/DataParse.h"
#include "Classes/receive/account/InitReceive.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "DseInit.pb.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/Session.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

std::vector<int> s_steps;
// Steps run in the order of their numbers, one per frame. Frame 30 therefore lies after step 20
// and before step 48, which the test with two states relies on.
const InitStepEntry s_first(0, [](Dictionary*) { s_steps.push_back(0); });
const InitStepEntry s_middle(20, [](Dictionary*) { s_steps.push_back(20); });
const InitStepEntry s_last(48, [](Dictionary*) { s_steps.push_back(48); });

/// While set, the player gains a level during the log-in, just after the server has written the old level into the log-in state.
bool s_rises = false;
// The level changes in the session's player, while the DseInit message stays as written, so the
// client has to learn the new level after the state.
const server::OnLogIn s_rising([](server::Session& session, DseInit&) {
    if (s_rises) session.player().reachLevel(session.player().level + 1);
});

// The value 90 comes back in the first test as getAllianceRefresh().
const server::Constants s_allianceNews("alliance_tips_refreshtime", {"90"});

class LogInState : public GameStage {
protected:
    /// Registers an empty loading scene: the real one would log in again by itself.
    LogInState() {
        SceneController::registerScene(SCENE_ID_LOADING, [](int) { return Layer::create(); });
    }
    /// Compares the client's model with the server's state.
    void expectSameState() {
        // This is a copy, so the lines below compare with one moment of the server's state.
        const server::PlayerState there = player();
        const GlobalData* here = data();
        EXPECT_EQ(here->playerInfo.uid, there.uid);
        EXPECT_EQ(here->playerInfo.name, there.name);
        EXPECT_EQ(here->playerInfo.level, there.level);
        EXPECT_EQ(here->playerInfo.gold, there.gold);
        EXPECT_EQ(here->playerInfo.getTotalPower(), there.power());
        // The client's resource types 0 to 4 are also the indexes in the server's array.
        for (int type = 0; type < 5; ++type)
            EXPECT_EQ(CCCommonUtils::getCurResourceByType(type), there.resources[static_cast<std::size_t>(type)]);
        // The client's lists are keyed by the id as text. at() throws for an id that the client
        // lacks, where operator[] would create an empty entry.
        for (const auto& [id, kind] : there.army) EXPECT_EQ(here->armyList.at(std::to_string(id)).free, kind.free()) << id;
        for (const auto& [id, trap] : there.traps) EXPECT_EQ(here->fortList.at(std::to_string(id)).free, trap.count()) << id;
        // Of the push settings and states just the number is compared, not the contents.
        EXPECT_EQ(here->pushSettings.size(), there.pushSettings.size());
        EXPECT_EQ(here->statusList.size(), there.states.size());
    }
};

TEST_F(LogInState, FillsTheModelAndUpdatesItAfterAReconnect) {
    ASSERT_TRUE(logIn());
    expectSameState();
    // The world time may lag, because the log-in state took some frames to arrive.
    EXPECT_NEAR(data()->getWorldTime(), engine::clock::seconds(), 3);
    EXPECT_EQ(data()->buildingFreeTime, 300);
    EXPECT_EQ(alliances()->getAllianceRefresh(), 90);
    EXPECT_EQ(alliances()->getLimitForR4(), 10);
    EXPECT_TRUE(eventually([] { return !data()->playerInfo.serverName.empty(); }))
        << "the list of kingdoms is requested and gives the server's name";

    // Changes the server's player directly, without a request from the client. Erasing begin()
    // requires that the player owns at least one kind of troops.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& there) {
        there.gold += 50;
        there.resources[1] /= 2;
        there.army.erase(there.army.begin());
    });
    // Only the client believes in this shield. The state must overwrite the field with 0, not
    // merely leave it alone.
    data()->playerInfo.protectEndTime = now() + 9999;
    // The first log-in has left this flag set. Without the reset, the wait below would end at once
    // and the old model would be compared.
    data()->isInitFinish = false;
    NetManager::getInstance()->ReConnect();
    ASSERT_TRUE(eventually([] { return data()->isInitFinish; }));
    expectSameState();
    EXPECT_EQ(data()->playerInfo.protectEndTime, 0) << "the shield was lost while the connection was down";
}

TEST_F(LogInState, ALevelGainedDuringLoadingCounts) {
    scenes()->gotoSceneById(SCENE_ID_LOADING);
    s_rises = true;
    ASSERT_TRUE(logIn());
    // While the flag is set, each further log-in would raise the level again.
    s_rises = false;
    settle();
    ASSERT_EQ(scenes()->getCurrentSceneId(), SCENE_ID_LOADING);
    EXPECT_EQ(data()->playerInfo.maxExp, player().expMax());
    expectSameState();
}

TEST_F(LogInState, BearsAnAbsurdTimeAndBuildingType) {
    static bool isAbsurd = false;
    // The hook is registered when this test first runs and then stays, so it must do nothing in
    // later log-ins.
    static const server::OnLogIn s_absurd([](server::Session&, DseInit& state) {
        // exchange() reads and clears the flag in one step: one log-in gets the absurd state, the
        // next one an ordinary state.
        if (!std::exchange(isAbsurd, false)) return;
        state.set_srvtime(INT_MIN);
        state.add_building()->set_type(2147484);
        ExScience* research = state.add_science();
        research->set_id(1);
        research->set_level(INT_MAX);
    });
    isAbsurd = true;
    ASSERT_TRUE(logIn());
    // The game runs on for a while with the absurd values, as they may do harm after loading too.
    seconds(2);
    EXPECT_NEAR(data()->getWorldTime(), engine::clock::seconds(), 3);
    expectSameState();
}

TEST_F(LogInState, SumsOverAbsurdNumbersDoNotOverflow) {
    ASSERT_TRUE(logIn());
    // Added as 32-bit numbers, free and march would already exceed the range: 2147483647 +
    // 2147483647 = 4294967294.
    for (auto& [id, kind] : data()->armyList) kind.free = kind.march = INT_MAX;
    EXPECT_GT(armies()->getTotalUpKeep(), 0);
    data()->playerInfo.level = INT_MAX;
    EXPECT_EQ(GeneralManager::pointsOfPlayerLevel(), 0);
}

/// Returns the number of living objects, without textures and images, which are loaded and freed at other times.
int livingObjects() {
    // The report is read as pairs of a count and a name until no complete pair follows. "3 A 2
    // engine::Image" gives 3, an empty report 0.
    std::istringstream lines(engine::living::report());
    int count = 0, sum = 0;
    for (std::string name; lines >> count >> name;)
        if (name != "engine::Texture" && name != "engine::Image") sum += count;
    return sum;
}

TEST_F(LogInState, LogOutForgetsThePlayerAndKeepsTheDevice) {
    // The first log-in also creates what lives as long as the game (tables, connection, caches), so only the second one is compared.
    for (int i = 0; i < 2; ++i) {
        // In the second round this is what the first log-out has left, so whatever the second
        // log-in creates must be gone at the comparison.
        const int living = livingObjects();
        data()->gcmRegisterId = "device";
        ASSERT_TRUE(logIn());
        requestLogOut();
        ASSERT_TRUE(eventually([] { return !data()->isInitFinish; }));
        EXPECT_FALSE(NetManager::getInstance()->isConnected());
        EXPECT_EQ(data()->playerInfo.uid, "");
        EXPECT_EQ(data()->gcmRegisterId, "device");
        frames();
        if (i) {
            EXPECT_LE(livingObjects(), living) << engine::living::report();
        }
    }
}

TEST_F(LogInState, QueuedViewsAreNotShownToTheNextPlayer) {
    ASSERT_TRUE(logIn());
    PopupViewController* popups = PopupViewController::getInstance();
    CCCommonUtils::flyText("open");
    // Three views go into the queue, one is opened directly and a notice is requested, so the
    // log-out meets several kinds of waiting views.
    for (int i = 0; i < 3; ++i) popups->pushPop(initialised(new PopupBaseView), true);
    popups->addPopupView(initialised(new PopupBaseView));
    popups->showNotice([] { ADD_FAILURE() << "the notice was for the player who has logged out"; });
    logOut();
    frames(2);
    // Asks for the next queued view explicitly. If the log-out had left one in the queue, it would
    // open here and be counted.
    popups->showPushPop();
    EXPECT_EQ(popups->getCurrViewCount(), 0);
    EXPECT_TRUE(popups->pushPop(initialised(new PopupBaseView))) << "the next player's views need not wait";
}

TEST_F(LogInState, ConstantsAreAppliedAndMissingOnesReset) {
    constexpr int constantsStep = 19;
    // Runs step 19 alone, with the given rows as the "dataConfig" part of a log-in state.
    const auto tell = [](Dictionary* sets) { CCCommonUtils::initOperation(constantsStep, rowOf({{"dataConfig", sets}})); };
    // Starts with the opposite of the expected value, or the check could pass without the
    // constants having any effect.
    mailbox()->setChatRoomEnable(false);
    tell(rowOf({{"function_on3", rowOf({{"k5", ""}, {"k7", 1}})},
                {"cd_gold", rowOf({{"k1", 2}, {"k2", ""}, {"k3", 4}})},
                {"alliance_territory", rowOf({{"k3", 12}})},
                {"invite_cost", rowOf({{"k1", "2e30"}})},
                {"worldmap_time", rowOf({{"k1", 5}, {"k3", 7}, {"k5", 9}})},
                {"fight_number", rowOf({{"k1", "1|2"}, {"k3", "3|4"}})}}));
    EXPECT_TRUE(mailbox()->getChatRoomEnable());
    EXPECT_EQ(world()->territoryValue, 12);
    EXPECT_EQ(data()->functionOn3K7, 1);
    // "2e30" is read as a whole number up to the "e", which gives 2. As a floating-point number it
    // would not fit an int.
    EXPECT_EQ(data()->inviteCost, 2);
    // The empty k2 is left out instead of becoming 0.
    EXPECT_EQ(data()->goldByTimeParams, (std::map<std::string, double>{{"k1", 2}, {"k3", 4}}));
    // Here a missing key does become 0: k1 to k4 give 5, 0, 7, 0, and k5 is not used.
    EXPECT_EQ(data()->worldConfig.worldmapTimes, (std::vector<int>{5, 0, 7, 0}));
    EXPECT_EQ(data()->generalConfig.fightNumbers, (std::map<int, int>{{1, 2}, {3, 4}}));

    // With no rows at all, the 1 from the first call must not survive.
    tell(Dictionary::create());
    EXPECT_EQ(data()->functionOn3K7, 0);
}

// The first state has run steps 0 and 20 when the second arrives after 30 frames. The second
// begins again at 0, and step 48 runs once, so the rest of the first state was dropped.
TEST_F(LogInState, ANewStateReplacesTheOneBeingApplied) {
    s_steps.clear();
    InitReceive::handleResponse(DseInit());
    frames(30);
    InitReceive::handleResponse(DseInit());
    frames(100);
    EXPECT_EQ(s_steps, (std::vector<int>{0, 20, 0, 20, 48}));
}

TEST_F(LogInState, DictionaryStatesApplyOneStepPerFrame) {
    s_steps.clear();
    // The test never releases the parser. It has to keep itself alive over the frames and vanish
    // after its last step, which the weak reference shows.
    auto* parser = new DataParse;
    const Weak<DataParse> running(parser);
    parser->parseObject(Dictionary::create());
    // Step 0 runs within parseObject() itself, before a frame has passed.
    EXPECT_EQ(s_steps, std::vector<int>{0});
    frames(100);
    EXPECT_EQ(s_steps, (std::vector<int>{0, 20, 48}));
    EXPECT_FALSE(running);
}

}
}
