/*
 * Plays the start of the game from the launch to the city against a local web server and game
 * server, and disturbs it on the way. The web server answers "/login" with an address and a
 * player, then the client connects to the game server and sends DceVersion and DceInit before the
 * city appears. The tests break one of these links, leave the app, resize the window or require an
 * update, and then read the open dialog by its question and confirm it. An absence is played by
 * moving the engine's clock between the background and foreground calls.
 */
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/ServerChoice.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/profile/UserUpgradeView.h"
#include "DsePushChat.pb.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"
#include "engine/run/Application.h"
#include "player/DesktopShell.h"
#include "server/worldTime.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

class Start : public PlayStage {
protected:
    static std::string stored(const char* key) { return UserDefaults::sharedUserDefault()->getStringForKey(key); }
    // Waits for the city. After an event that should leave the city, first wait until it is gone,
    // or the old city satisfies this at once.
    bool city() {
        return eventually([this] { return isInCity(); });
    }
    // Compares the whole question, so a dialog with additional text does not count.
    bool asked(const char* textId) {
        return eventually([&] { return question() == lang(textId); });
    }
    int logIns() const {
        int count = 0;
        // Counts the requests that begin with "/login?" since the web server started, so the
        // numbers in the tests are totals.
        for (const std::string& request : servers.web().requests()) count += request.compare(0, 7, "/login?") == 0;
        return count;
    }
    static bool hasEnded() { return Director::getInstance()->isEnded(); }
};

TEST_F(Start, LeadsToTheCityAndAgainWithTheSameAccount) {
    launch();
    EXPECT_FALSE(isInCity());
    ASSERT_TRUE(city());
    EXPECT_EQ(data()->playerInfo.uid, server::LocalServers::uid);
    EXPECT_EQ(question(), "");
    EXPECT_EQ(stored("QuickLogin_OpenId"), server::LocalServers::openId);
    // Nothing is stored yet, so the first request has an empty openid.
    EXPECT_EQ(servers.web().requests().front().find("/login?openid=&uniqueCode="), 0u);

    ASSERT_TRUE(enterCity());
    EXPECT_EQ(logIns(), 2);
    bool sameAccount = false;
    // The second log-in must send the openid that the first one has stored. find() == 0 means that
    // the request begins with this text.
    for (const std::string& request : servers.web().requests()) sameAccount |= request.find("/login?openid=local-1&") == 0;
    EXPECT_TRUE(sameAccount);
    EXPECT_EQ(data()->playerInfo.uid, server::LocalServers::uid);
}

TEST_F(Start, ShowsTheStoryOnceAndFirst) {
    // Without this key, the story counts as not yet seen.
    UserDefaults::sharedUserDefault()->removeKey("played_open_view");
    launch();
    frames(24);
    // The key is stored when the story has begun, not at its end.
    EXPECT_TRUE(UserDefaults::sharedUserDefault()->getBoolForKey("played_open_view"));
    // The shell may report its own log-in before the story ends.
    post("msgThirdPartyLoginBack");
    // The message alone must not start a log-in while the story still plays.
    EXPECT_EQ(logIns(), 0);
    seconds(13);
    EXPECT_TRUE(city());
}

TEST_F(Start, AFailedLogInStoresNothingAndCanBeRetried) {
    // These are a failed status, an answer that is not JSON, a refusal with otherwise complete
    // content, a missing uid and a missing server. Each has to be rejected as a whole.
    const struct {
        const char* body;
        int status;
    } answers[] = {
        {"", 500},
        {"<html>", 200},
        {R"({"code":7,"msg":"closed","content":{"openid":"x","uid":"1","server":"127.0.0.1","port":1}})", 200},
        {R"({"code":0,"content":{"openid":"x","server":"127.0.0.1","port":1}})", 200},
        {R"({"code":0,"content":{"openid":"x","uid":"1","port":1}})", 200},
    };
    expectError("the log-in's answer");
    UserDefaults::sharedUserDefault()->setStringForKey("QuickLogin_OpenId", server::LocalServers::openId);
    // The answers are used up in this order, one for each attempt. The sixth attempt gets the web
    // server's own answer and leads to the city.
    for (const auto& answer : answers) servers.web().answerNext("/login", answer.body, answer.status);
    launch();
    for (const auto& answer : answers) {
        SCOPED_TRACE(answer.body);
        ASSERT_TRUE(eventually([this] { return dialog(); }));
        EXPECT_NE(question(), "");
        // Several bad answers carry the openid "x". The old one must survive them, as it is the
        // player's way back to the account.
        EXPECT_EQ(stored("QuickLogin_OpenId"), server::LocalServers::openId);
        EXPECT_EQ(stored("QuickLogin_Userid"), "");
        frames();
        confirm();
    }
    EXPECT_TRUE(city());
}

TEST_F(Start, ANetworkThatReturnsSoonNeedsNoAnswer) {
    const std::string address = Settings::get("web");
    // After 2 seconds without a network no dialog may be open yet; after 10 seconds there must be
    // one.
    for (const bool returnsSoon : {true, false}) {
        Settings::set("web", "http://127.0.0.1:1");
        launch();
        seconds(returnsSoon ? 2 : 10);
        EXPECT_EQ(question(), returnsSoon ? "" : lang(texts::serverCannotBeReached));
        // The address works again from here on. After the short outage the client has to try again
        // by itself, after the long one it waits for the confirmation.
        Settings::set("web", address);
        if (!returnsSoon) confirm();
        EXPECT_TRUE(city());
    }
}

TEST_F(Start, ARefusedPlayerSeesTheReasonAndLeaves) {
    // The web server hands out player 424242, but the game server was not given such a player in
    // this test, so the refusal comes after a successful web log-in.
    servers.web().addAccount("stranger", "424242");
    UserDefaults::sharedUserDefault()->setStringForKey("QuickLogin_OpenId", "stranger");
    launch();
    ASSERT_TRUE(asked(texts::accountCannotEnter));
    frames(48);
    confirm();
    // Another attempt would end the same way, so confirming ends the game.
    EXPECT_TRUE(hasEnded());
}

TEST_F(Start, AConnectionLostDuringLogInIsRestored) {
    for (const char* request : {"DceVersion", "DceInit"}) {
        SCOPED_TRACE(request);
        // The server closes the connection when this request arrives, so the loss falls into the
        // middle of the log-in.
        servers.game().closeInsteadOfAnswering(request);
        launch();
        ASSERT_TRUE(asked(texts::connectionLost));
        frames();
        confirm();
        EXPECT_TRUE(city());
        EXPECT_EQ(question(), "");
    }
}

TEST_F(Start, ALossDuringAnAbsenceShowsNoDialogWhileLoading) {
    for (const char* last : {"DceVersion", "DceInit"}) {
        SCOPED_TRACE(last);
        // The servers run on over both rounds, so a new request shows as a rise of the counter.
        const int before = servers.game().requestCount(last);
        // The late answer holds the client at this request until the connection is closed.
        servers.game().answerLate(last, 600);
        launch();
        ASSERT_TRUE(eventually([&] { return servers.game().requestCount(last) > before; }));
        Application::getInstance()->applicationDidEnterBackground();
        servers.game().closeConnections();
        engine::clock::advance(5);
        Application::getInstance()->applicationWillEnterForeground();
        // Each look notes the open question. A set that holds nothing but the empty text means
        // that no look has found a dialog.
        std::set<std::string> asked;
        EXPECT_TRUE(eventually([&] {
            asked.insert(question());
            return isInCity();
        }));
        EXPECT_THAT(asked, testing::ElementsAre(""));
    }
}

TEST_F(Start, TheClockIsRightAfterAnAbsenceDuringALogIn) {
    const std::pair<const char*, std::function<void()>> logIns[] = {{"the first log-in", [this] { launch(); }},
                                                                    {"a lost connection", [] { NetManager::getInstance()->ReConnect(); }}};
    for (const auto& [which, logIn] : logIns) {
        SCOPED_TRACE(which);
        constexpr int absences[] = {10, 55};
        int requests = servers.game().requestCount("DceInit");
        // One late answer for each absence: the player leaves while the request is still open. The
        // request after the second absence is answered normally.
        for (std::size_t i = 0; i < std::size(absences); ++i) servers.game().answerLate("DceInit", 3);
        logIn();
        for (const int absence : absences) {
            // Waits for the request that follows the start or the previous return, so that the
            // next absence falls into a new log-in.
            ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > requests; }));
            requests = servers.game().requestCount("DceInit");
            Application::getInstance()->applicationDidEnterBackground();
            engine::clock::advance(absence);
            Application::getInstance()->applicationWillEnterForeground();
        }
        std::set<std::string> asked;
        ASSERT_TRUE(eventually([&] {
            asked.insert(question());
            // The city may still be the old one, so a newer request must have been sent and its
            // state must no longer be awaited.
            return servers.game().requestCount("DceInit") > requests && isInCity() && !InitDataParse::isExpected();
        }));
        EXPECT_THAT(asked, testing::ElementsAre(""));
        // A time taken from an answer that had waited through the absence would lag by up to 55
        // seconds.
        EXPECT_LE(server::worldTime() - now(), 1);
    }
}

TEST_F(Start, APlayerWhoKeepsLeavingASlowLogInGetsIn) {
    constexpr int absences = 5;
    // A round lasts 5 + 6 = 11 seconds, less than the 15 that an answer takes. A log-in that began
    // afresh at every return would never get its answer, but after five rounds the player must be
    // in the city.
    for (int i = 0; i < absences; ++i) servers.game().answerLate("DceInit", 15);
    launch();
    for (int i = 0; i < absences; ++i) {
        seconds(5);
        Application::getInstance()->applicationDidEnterBackground();
        engine::clock::advance(6);
        Application::getInstance()->applicationWillEnterForeground();
    }
    EXPECT_TRUE(isInCity());
}

TEST_F(Start, ASilentServerLeadsToADialog) {
    // Holds the server's answers back for so long that the client gives up, although the
    // connection stays open.
    servers.game().joinFrames(1000);
    launch();
    ASSERT_TRUE(asked(texts::connectionLost));
    // The server must answer normally again before the confirmation starts the next attempt.
    servers.game().joinFrames(1);
    frames();
    confirm();
    EXPECT_TRUE(city());
}

TEST_F(Start, ANewWindowShapeStartsANewLogIn) {
    ASSERT_TRUE(enterCity());
    // The loop sets 27 heights from 852 to 1372 and takes about 5.4 seconds. Each new height has
    // to restart the wait for the new log-in.
    for (float height = 852; height < 1386; height += 20) {
        Director::getInstance()->setFrameSize(640, height);
        seconds(0.2f);
        ASSERT_TRUE(isInCity()) << "no new log-in starts while the window is being resized";
    }
    Director::getInstance()->setFrameSize(640, 1386);
    // Now the window keeps its size, so the log-in may start. Waiting for the city to go keeps
    // city() from seeing the old one.
    ASSERT_TRUE(eventually([this] { return !isInCity(); }));
    ASSERT_TRUE(city());
    EXPECT_EQ(logIns(), 2);
    // The upper part of the HUD has to be laid out for the new height.
    EXPECT_GT(hud()->m_upNode->convertToWorldSpace({}).y, 1200);

    // Set before the resize, so the new log-in is already held back when the window changes.
    data()->isPaying = true;
    Director::getInstance()->setFrameSize(640, 852);
    seconds(5);
    EXPECT_EQ(logIns(), 2) << "a new log-in during a purchase would lose its result";
    data()->isPaying = false;
    // The log-in was postponed, not dropped: it starts when the purchase is over, without another
    // resize.
    ASSERT_TRUE(eventually([this] { return logIns() == 3; }));
    EXPECT_TRUE(city());
}

TEST_F(Start, AReconnectReturnsToTheSamePlaceInTheCity) {
    ASSERT_TRUE(enterCity());
    // The layer's address is kept to show at the end that the reconnect has updated this city
    // instead of building another.
    const Layer* city = scenes()->findLayerByLevel(0);
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& player) { player.gold += 77; });
    // Read after the change, so this is the amount that the client must reach by loading the state
    // again.
    const int gold = player().gold;
    servers.game().closeConnections();
    ASSERT_TRUE(asked(texts::connectionLost));
    // A tap beside the dialog does not close it: nothing works without a connection.
    tap(Point(40, 40));
    ASSERT_TRUE(asked(texts::connectionLost));
    frames();
    confirm();
    EXPECT_TRUE(eventually([&] { return data()->playerInfo.gold == gold; }));
    EXPECT_EQ(question(), "");
    EXPECT_EQ(scenes()->findLayerByLevel(0), city);
}

TEST_F(Start, NothingHidesTheDialogAfterALostConnection) {
    ASSERT_TRUE(enterCity());
    const struct {
        const char* what;
        std::function<void()> happen;
    } cases[] = {
        {"a spinner that never ends", [] { GameController::getInstance()->showWaitInterface(); }},
        {"a short switch of apps",
         [] {
             Application::getInstance()->applicationDidEnterBackground();
             engine::clock::advance(5);
             Application::getInstance()->applicationWillEnterForeground();
         }},
        {"a change of scene", [] { scenes()->gotoSceneById(SCENE_ID_WORLD); }},
        {"the screen of a destroyed city", [] { world()->cityPoint.x = -1; }},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        // Each round begins with a quiet game, as the rounds share one log-in.
        settle();
        each.happen();
        // Wait, so that the dialog appears: a connection lost right after the return to the game is restored without one.
        seconds(3);
        servers.game().closeConnections();
        ASSERT_TRUE(asked(texts::connectionLost));
        // The same event happens a second time, now with the dialog open. The first time it came
        // before the loss and could have kept the dialog from opening.
        each.happen();
        seconds(3);
        // No waiting here: the dialog must have stayed open through the event.
        ASSERT_EQ(question(), lang(texts::connectionLost));
        confirm();
        EXPECT_TRUE(eventually([] { return NetManager::getInstance()->isConnected(); }));
        EXPECT_EQ(question(), "");
    }
}

TEST_F(Start, TheLoadingSceneStillAsksAfterASwitchOfApps) {
    // Just the next answer fails, so the attempt after the confirmation succeeds.
    servers.web().answerNext("/login", "", 500);
    launch();
    ASSERT_TRUE(eventually([this] { return dialog(); }));
    const std::string asked = question();
    Application::getInstance()->applicationDidEnterBackground();
    engine::clock::advance(5);
    Application::getInstance()->applicationWillEnterForeground();
    frames(5);
    // The dialog has to be the one from before, since the log-in cannot go on without an answer to
    // it.
    ASSERT_EQ(question(), asked);
    confirm();
    EXPECT_TRUE(city());
}

TEST_F(Start, LongAbsenceStartsWithANewLogIn) {
    ASSERT_TRUE(enterCity());
    Application* game = Application::getInstance();
    game->applicationDidEnterBackground();
    // An hour is long enough for a new log-in, while the tests with 5 seconds return to the
    // running game.
    engine::clock::advance(3600);
    game->applicationWillEnterForeground();
    ASSERT_TRUE(eventually([this] { return !isInCity(); }));
    EXPECT_TRUE(city());
    EXPECT_EQ(logIns(), 2);
}

TEST_F(Start, AConnectionClosedWhileAwayReturnsSilently) {
    ASSERT_TRUE(enterCity());
    Application* game = Application::getInstance();
    // After the short absence a reconnect is enough, after the long one a new log-in may follow.
    // Neither may show a dialog.
    for (const int away : {5, 3600}) {
        SCOPED_TRACE(away);
        const int before = servers.game().requestCount("DceInit");
        game->applicationDidEnterBackground();
        // A message is sent just before the close, so the client finds both when it returns.
        servers.game().push(DsePushChat());
        servers.game().closeConnections();
        engine::clock::advance(away);
        game->applicationWillEnterForeground();
        std::set<std::string> asked;
        EXPECT_TRUE(eventually([&] {
            asked.insert(question());
            // City and flag may still be those from before the absence. The higher counter shows
            // that the state was requested again.
            return servers.game().requestCount("DceInit") > before && isInCity() && data()->isInitFinish;
        }));
        EXPECT_THAT(asked, testing::ElementsAre(""));
        settle();
    }
}

TEST_F(Start, OnlyAnOpenShellScreenPreventsTheNewLogIn) {
    // An open screen of the shell explains a long absence and keeps the running game. An action
    // that has opened nothing, or has already ended, must leave no such mark behind, or the new
    // log-in would be missed.
    const struct {
        const char* before;
        std::function<void()> happen;
        bool logsOut;
    } cases[] = {{"an album is open", [] { data()->isPickingPicture = true; }, false},
                 {"a help button that opens nothing", [] { CCCommonUtils::showHelpShiftFAQ(); }, true},
                 {"a purchase failed within the game",
                  [] {
                      payments()->payGoogle("pack", nullptr);
                      payments()->onPayFailed(0);
                  },
                  true},
                 {"a purchase was cancelled within the game",
                  [] {
                      payments()->payGoogle("pack", nullptr);
                      payments()->onPayCancel();
                  },
                  true}};
    // The purchase starts but nothing answers it, so the cases themselves report its failure or
    // cancellation.
    Shell::setFunction("org/dro/VEK/Payment", "callBuyGold", [](auto&) { return ShellValue(); });
    for (const auto& each : cases) {
        SCOPED_TRACE(each.before);
        ASSERT_TRUE(enterCity());
        each.happen();
        Application::getInstance()->applicationDidEnterBackground();
        engine::clock::advance(3600);
        Application::getInstance()->applicationWillEnterForeground();
        seconds(2);
        // Two seconds after the return, the city is either still there or has been left for the
        // new log-in.
        EXPECT_EQ(isInCity(), !each.logsOut);
    }
}

TEST_F(Start, StaminaRecoversDuringALongVisitToTheShell) {
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.energy = 20; });
    ASSERT_TRUE(enterCity());
    // Marks the absence as a visit to the shell, so the game goes on without a new log-in that
    // would load the stamina again.
    data()->isInOuterActivity = true;
    Application::getInstance()->applicationDidEnterBackground();
    engine::clock::advance(3600);
    Application::getInstance()->applicationWillEnterForeground();
    seconds(3);
    ASSERT_TRUE(isInCity());
    // The server's player had 20 before the hour, so more than 10 points must have come back.
    EXPECT_GT(player().energy, 30);
    // The client must arrive at the server's value.
    EXPECT_EQ(world()->stamina, player().energy);
}

TEST_F(Start, AnInterruptedLevelUpWindowReturns) {
    ASSERT_TRUE(enterCity());
    // Server and client are raised by the same two levels, so the window and the reward request
    // refer to a level that both know.
    servers.game().changePlayer(server::LocalServers::uid, [](server::PlayerState& lord) { lord.level += 2; });
    data()->playerInfo.level += 2;
    post("PlayerLevelup");
    const std::pair<const char*, std::function<void()>> interruptions[] = {
        {"the connection was lost after the reward was requested",
         [this] {
             // The server closes the connection without carrying out the request, so the reward is
             // still to be taken.
             servers.game().closeInsteadOfHearing("DcePlayerModify", op::player::TakeLevelReward);
             // The back key closes the window, which requests the reward.
             Director::getInstance()->getKeypadDispatcher()->dispatchBack();
             ASSERT_TRUE(asked(texts::connectionLost));
             seconds(0.7f);
             confirm();
         }},
        {"a visit to another app", [] {
             Application::getInstance()->applicationDidEnterBackground();
             engine::clock::advance(5);
             Application::getInstance()->applicationWillEnterForeground();
         }}};
    for (const auto& [what, happen] : interruptions) {
        SCOPED_TRACE(what);
        // In the second round this also checks that the window has returned after the first
        // interruption.
        ASSERT_TRUE(eventually([] { return UserUpgradeView::exists(); }));
        seconds(1.1f);
        happen();
    }
    EXPECT_TRUE(eventually([] { return UserUpgradeView::exists(); }));
}

TEST_F(Start, AChosenServerIsUsedForOneLogIn) {
    constexpr const char* elsewhere = "100777";
    servers.game().addPlayer(server::samplePlayer(elsewhere, "elsewhere"));
    // keep() stores the choice for the next log-in, which uses it up. The second entry below
    // therefore leads back to the usual player.
    ServerChoice{"127.0.0.1", std::to_string(servers.game().port()), "2", elsewhere}.keep();
    // Before the switch, the old server's player id may be stored again. The chosen player must be used all the same.
    UserDefaults::sharedUserDefault()->setStringForKey("game_uid", server::LocalServers::uid);
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(data()->playerInfo.uid, elsewhere);
    ASSERT_TRUE(enterCity());
    EXPECT_EQ(data()->playerInfo.uid, server::LocalServers::uid);
}

TEST_F(Start, OnlyTheFirstFailedSaveIsShown) {
    // The realm's file lies inside this folder, so the folder can be replaced to make saving fail.
    const std::string folder = Files::shared()->getWritablePath() + "saved";
    server::LocalServers::Options options;
    options.file = folder + "/realm";
    options.reportUnsaved = &showUnsaved;
    startServers(options);
    servers.serveNamedCommands();
    // The servers were started anew with these options, so the client needs their address.
    Settings::set("web", servers.web().address());
    ASSERT_TRUE(enterCity());
    const auto failToSave = [&] {
        // A file in place of the folder prevents saving. Missing permissions would not, if the tests run as root.
        Files::shared()->removeDirectory(folder);
        Files::shared()->write(folder, "");
        servers.game().save();
    };
    expectError("cannot be saved");
    failToSave();
    ASSERT_TRUE(eventually([&] { return question() == lang("client.notSaved", options.file); }));
    seconds(0.7f);
    confirm();

    // Saving works once in between. Even so, the second failure must not open the dialog again.
    Files::shared()->removeFile(folder);
    servers.game().save();
    failToSave();
    seconds(1);
    EXPECT_EQ(question(), "");
}

TEST_F(Start, AccountRequestsLeaveTheDeviceOnlyEncrypted) {
    // Unencrypted requests are allowed only to this device's own address. "localhost" also leads to the local services, but is a name that
    // another machine could answer to.
    Settings::set("web", "http://localhost:" + std::to_string(servers.web().port()));
    // The refusal is reported as an error and also shown to the player as a dialog.
    expectError("must use HTTPS");
    launch();
    ASSERT_TRUE(eventually([this] { return dialog(); }));
    // The address does lead to the web server, so a request that was sent would appear in this
    // list.
    EXPECT_THAT(servers.web().requests(), testing::Each(testing::Not(testing::StartsWith("/login"))));
}

TEST_F(Start, ChosenServerWithoutAnAddressIsNotKept) {
    // Ports outside the range 1 to 65535, a host with a space and a slash, an empty host and an
    // empty player id.
    const ServerChoice choices[] = {{"127.0.0.1", "5000000", "2", "7"}, {"127.0.0.1", "-1", "2", "7"}, {"127.0.0.1", "0", "2", "7"},
                                    {"a b/c", "80", "2", "7"},          {"", "80", "2", "7"},          {"127.0.0.1", "80", "2", ""}};
    for (const ServerChoice& choice : choices) EXPECT_FALSE(choice.keep()) << choice.host << ":" << choice.port;
    // A rejected choice must leave nothing behind that would lead the next log-in astray.
    EXPECT_TRUE(enterCity());
}

TEST_F(Start, StoredAddressFollowsAServerThatHasMoved) {
    UserDefaults* defaults = UserDefaults::sharedUserDefault();
    // Each entry is an old address, "=" and the new one; entries are separated by ";".
    Settings::set("movedServers", "10.0.0.7=realm7.example;10.0.0.8=realm8.example");
    // The cases are an address from the second entry, one that is not listed and an empty one. The
    // last two must stay as they are.
    for (const auto& [stored, after] : {std::pair{"10.0.0.8", "realm8.example"}, {"10.0.0.9", "10.0.0.9"}, {"", ""}}) {
        defaults->setStringForKey("account_ip", stored);
        followMovedServer();
        EXPECT_EQ(defaults->getStringForKey("account_ip"), after);
    }
    // The setting is shared by the whole program, so it is emptied for later tests.
    Settings::set("movedServers", "");
}

TEST_F(Start, AClosedServerShowsItsNoticeAndEndsTheGame) {
    servers.web().setMaintenance(60, "Back at noon.");
    launch();
    // The text comes from the server, so it is compared directly and not looked up by a text id.
    ASSERT_TRUE(eventually([this] { return question() == "Back at noon."; }));
    frames();
    confirm();
    EXPECT_TRUE(hasEnded());
}

TEST_F(Start, ARequiredUpdateShowsAfterAReconnectToo) {
    ASSERT_TRUE(enterCity());
    const auto requireUpdate = [this] {
        const int before = servers.game().requestCount("DceInit");
        ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > before; }));
        // Set when the request has arrived, so the client finds it while it is still working on
        // this log-in.
        data()->updateType = 2;
    };
    NetManager::getInstance()->ReConnect();
    requireUpdate();
    // The test itself asks for no second log-in. It is expected to follow from the update found
    // after the reconnect, and the dialog appears during it.
    requireUpdate();
    EXPECT_TRUE(asked(texts::newVersionIsReady));
}

TEST_F(Start, OnlyAnOfferedUpdateCanBePostponed) {
    // Type 1 is an offer, type 2 a requirement, once with a store to open and once without.
    for (const auto& [type, store] : {std::pair(1, ""), {2, "market://own"}, {2, ""}}) {
        const int before = servers.game().requestCount("DceInit");
        launch();
        ASSERT_TRUE(eventually([&] { return servers.game().requestCount("DceInit") > before; }));
        // The model is changed directly after the request, in place of a state that announces an
        // update.
        data()->updateType = type;
        data()->updateDownloadUrl = store;
        ASSERT_TRUE(asked(texts::newVersionIsReady));
        frames();
        if (type == 1) {
            // A tap beside the dialog postpones the offer and the start goes on.
            tap(Point(40, 40));
            EXPECT_TRUE(city());
        } else if (*store) {
            confirm();
            EXPECT_TRUE(asked(texts::newVersionIsReady)) << "the device has opened no store, so the dialog must stay";
        } else {
            // Without a store there is nothing to open, so confirming a required update ends the
            // game.
            confirm();
            EXPECT_TRUE(hasEnded());
        }
    }
}

}
}
