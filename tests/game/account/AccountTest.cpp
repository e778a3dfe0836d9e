/*
 * Plays account actions through BindManager against a local web service and checks what the device
 * stores afterwards. A typical test starts an action with callJniForSDK and calls tell in place of
 * the social network's log-in; the manager then sends its requests, and the end of the action
 * reaches Ends as a notification. Replies come from the service itself or are queued with
 * answerNext, which has to happen before the request they answer. Actions can take several frames,
 * so tests wait with eventually or awaitAnswers before they read results.
 */
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/MD5.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Shell.h"
#include "tests/support/PlayStage.h"

namespace game {
namespace {

constexpr const char* facebook = "21101";

/// Observer that records how the last account action ended.
class Ends : public Object {
public:
    void hear(const char* name) { CCSafeNotificationCenter::sharedNotificationCenter()->addObserver(this, &Ends::heard, name); }
    // A notification without an object means that the action ended with no result. The value stays
    // until the next notification.
    void heard(Object* code) { last = code ? static_cast<String*>(code)->text() : "removed"; }
    std::string last;
};

class Account : public PlayStage {
protected:
    Account() {
        Director::getInstance()->purge();
        Director::getInstance()->setDrawingEnabled(false);
        CCLoadSprite::loadCommonResource();
        Director::getInstance()->runWithScene(SceneContainer::create());
        data()->publishChannel = "21102";
        // The log-in function does nothing, so the answer comes when a test calls tell.
        Shell::setFunction("org/dro/VEK/Loginment", "facebookLogOn", [](auto&) { return ShellValue(); });
        // The service has to recognise the game, so the device gets the id that the service uses.
        store("QuickLogin_OpenId", server::LocalServers::openId);
        for (const char* name : {"msgThirdPartyRemoveInterFace", "msgThirdPartyBindingBack", "msgThirdPartyUnbindingBack",
                                 "msgThirdPartySwitchBack", "msgCreatNewGameBack"})
            m_ends->hear(name);
    }
    static BindManager* accounts() { return BindManager::getInstance(); }
    static std::string stored(const char* key) { return defaults()->getStringForKey(key); }
    static void store(const char* key, const std::string& value) { defaults()->setStringForKey(key, value); }
    /// Waits until all earlier requests are answered: sends one more and waits for its reply, because the service replies in order.
    void awaitAnswers() {
        bool answered = false;
        Ref<HttpRequest> last = adopt(new HttpRequest);
        last->setRequestType(HttpRequest::Type::Get);
        last->setUrl(servers.web().address() + "/status");
        last->setResponseFunction([&](HttpResponse*) { answered = true; });
        HttpClient::getInstance()->send(last);
        ASSERT_TRUE(eventually([&] { return answered; }));
    }
    /// Starts an account action and simulates the log-in at the social network. Returns the result code, or "removed" if the action ends
    /// without one.
    std::string act(int action, const std::string& social, const std::string& result = "1") {
        accounts()->callJniForSDK(action, facebook);
        tell(social, result);
        // The manager is idle once the action is over; the frames after that let the notification
        // arrive.
        EXPECT_TRUE(eventually([] { return accounts()->getAction() == BindManager::None; }));
        frames(3);
        return m_ends->last;
    }
    static void tell(const std::string& social, const std::string& result = "1") {
        // The ampersands would break up a request's parameters if they were not escaped.
        accounts()->FaceBookSDKCallBack(result, "", "a&b", social, "Ann & Bob");
    }
    Ref<Ends> m_ends = adopt(new Ends);
};

TEST_F(Account, BindsRestoresAndUnbindsASocialAccount) {
    // The status adds 1 for Facebook and 2 for Google Play: binding Facebook here turns 2 into 3,
    // and unbinding it turns 3 back into 2.
    store("QuickLogin_BingStatus", "2");
    EXPECT_EQ(act(BindManager::Bind, "fb 1"), "0");
    EXPECT_EQ(stored("facebookUserID"), "fb 1");
    EXPECT_EQ(stored("FaceBook_Name"), "Ann & Bob");
    EXPECT_EQ(stored("QuickLogin_BingStatus"), "3");

    // A device that has lost its stored state can bind the same account again, which restores that state.
    accounts()->clearBindStateInUserDefault();
    store("QuickLogin_BingStatus", "2");
    EXPECT_EQ(act(BindManager::Bind, "fb 1"), "0");
    EXPECT_EQ(stored("QuickLogin_BingStatus"), "3");
    EXPECT_FALSE(dialog());
    // The service reports a different game for this account, so the manager asks the player
    // instead of binding.
    servers.web().answerNext("/account", R"({"code":0,"content":{"openid":"other"}})");
    act(BindManager::Bind, "fb 2");
    EXPECT_EQ(question(), lang(texts::accountAlreadyHasGame));

    EXPECT_EQ(act(BindManager::Unbind, "fb 1"), "0");
    EXPECT_EQ(stored("facebookUserID"), "");
    EXPECT_EQ(stored("QuickLogin_BingStatus"), "2");
}

TEST_F(Account, UnbindingWithoutAnAnswerShowsTheTrueState) {
    const auto loseAnswer = [this] {
        // Simulate a lost reply: the service unbinds the account, then the device gets its old state back.
        act(BindManager::Unbind, "fb 1");
        store("facebookUserID", "fb 1");
        store("QuickLogin_BingStatus", "1");
    };
    ASSERT_EQ(act(BindManager::Bind, "fb 1"), "0");
    // The device believes in a binding that the service no longer has. Unbinding again must still
    // succeed and clear it.
    loseAnswer();
    EXPECT_EQ(act(BindManager::Unbind, "fb 1"), "0");
    EXPECT_EQ(stored("QuickLogin_BingStatus"), "0");

    loseAnswer();
    // A failed request gives no result, yet the stored state is corrected a little later, which is
    // why the status is awaited.
    servers.web().answerNext("/account", "", 500);
    EXPECT_EQ(act(BindManager::Unbind, "fb 1"), "removed");
    EXPECT_TRUE(eventually([] { return stored("QuickLogin_BingStatus") == "0"; }));
}

TEST_F(Account, ARepeatedLogInBindsItsOwnNetworkOnly) {
    Shell::setFunction("org/dro/VEK/Loginment", "googleplayLogOn", [](auto&) { return ShellValue(); });
    accounts()->callJniForSDK(BindManager::Bind, "21102");
    tell("gp 1");
    // A second log-in before the reply and a third after it must leave the status at 2 and not
    // count for Facebook.
    tell("gp 1");
    awaitAnswers();
    tell("gp 1");
    awaitAnswers();
    EXPECT_EQ(stored("QuickLogin_BingStatus"), "2");
    EXPECT_EQ(stored("facebookUserID"), "");
}

TEST_F(Account, ACancelledOrForeignLogInSendsNothing) {
    store("facebookUserID", "fb 1");
    const std::size_t before = servers.web().requests().size();
    // Here the log-in's own result "0" means cancelled, whereas "0" returned by act means success.
    EXPECT_EQ(act(BindManager::Bind, "fb 1", "0"), "removed");
    EXPECT_EQ(act(BindManager::Switch, "fb 1"), "removed");
    act(BindManager::Unbind, "fb 2");
    EXPECT_EQ(question(), lang(texts::notTheConnectedAccount));
    EXPECT_EQ(servers.web().requests().size(), before);
}

TEST_F(Account, AMissingSocialLogInEndsTheActionAtOnce) {
    const auto hasHint = [] { return engine::living::report().find("FlyHint") != std::string::npos; };
    Shell::clearFunctions();
    ASSERT_FALSE(hasHint());
    // No waiting here: without a log-in function, the action must be over when this call returns.
    accounts()->callJniForSDK(BindManager::Bind, facebook);
    EXPECT_TRUE(hasHint()) << "a hint tells the player why nothing happens";
    EXPECT_EQ(accounts()->getAction(), BindManager::None);
    EXPECT_EQ(m_ends->last, "removed");
}

TEST_F(Account, FailedOrIncompleteAnswersChangeNothing) {
    const std::string openId = stored("QuickLogin_OpenId");
    servers.web().answerNext("/account", "", 500);
    EXPECT_EQ(act(BindManager::Bind, "fb 1"), "removed");
    // Two replies are queued for one path and taken in order: code 33, then a success that lacks
    // the openid, which must not be accepted as a binding.
    servers.web().answerNext("/account", R"({"code":33})");
    servers.web().answerNext("/account", R"({"code":0,"content":{}})");
    EXPECT_NE(act(BindManager::Bind, "fb 1"), "0");
    EXPECT_EQ(stored("facebookUserID"), "");
    // A success without content must leave the current id alone and end with code 1234.
    servers.web().answerNext("/restart", R"({"code":0})");
    accounts()->callWebForNewOpenId("device", "1042", "ANDROID");
    ASSERT_TRUE(eventually([this] { return m_ends->last == "1234"; }));
    EXPECT_EQ(stored("QuickLogin_OpenId"), openId);
}

TEST_F(Account, SwitchesToAnotherGameAndStartsANewOne) {
    servers.web().answerNext("/account", R"({"code":0,"content":{"openid":"other"}})");
    EXPECT_EQ(act(BindManager::Switch, "fb 9"), "0");
    EXPECT_EQ(stored("AccountSwitch_OpenId"), "other");
    // An answer without an id also clears the choice made before, so there is no game to take
    // below.
    servers.web().answerNext("/account", R"({"code":0,"content":{}})");
    act(BindManager::Switch, "fb 9");
    EXPECT_EQ(stored("AccountSwitch_OpenId"), "");

    EXPECT_FALSE(accounts()->takeChosenGame());

    const std::string own = stored("QuickLogin_OpenId");
    store("facebookUserID", "fb 1");
    // The reply just marks new-1 as the chosen game. takeChosenGame then makes it current and
    // forgets the social account of the old game.
    accounts()->callWebForNewOpenId("device", "1042", "ANDROID");
    awaitAnswers();
    EXPECT_EQ(stored("QuickLogin_OpenId"), own) << "the stored game changes only when the player leaves the current one";
    ASSERT_TRUE(accounts()->takeChosenGame());
    EXPECT_EQ(stored("QuickLogin_OpenId"), "new-1");
    EXPECT_EQ(stored("facebookUserID"), "");
}

TEST_F(Account, APendingBindingStaysWithTheOldGame) {
    store("AccountSwitch_OpenId", "new-1");
    accounts()->callJniForSDK(BindManager::Bind, facebook);
    tell("fb 1");
    // Changes the game while the binding is still on its way. Its late reply must not be written
    // to the new game.
    ASSERT_TRUE(accounts()->takeChosenGame());
    ASSERT_TRUE(eventually([] { return accounts()->getAction() == BindManager::None; }));
    EXPECT_EQ(stored("QuickLogin_OpenId"), "new-1");
    EXPECT_EQ(stored("facebookUserID"), "");
    EXPECT_NE(servers.web().requests().back().find(server::LocalServers::openId), std::string::npos)
        << "the account is bound to the old game";
}

TEST_F(Account, AsksTheServiceWhichNetworksAreBound) {
    struct Case {
        const char *facebook, *googlePlay, *status, *channel = "21102";
    };
    // Code 32 means bound and 33 not bound; code 5 is counted as not bound. The status sums both
    // answers: 1 + 0, 1 + 2 and 0 + 2.
    for (const Case& each : {Case{R"({"code":32,"content":{"account":"fb"}})", R"({"code":33})", "1"},
                             Case{R"({"code":32,"content":{"account":"fb"}})", R"({"code":32,"content":{"account":"gp"}})", "3", "nstore"},
                             Case{R"({"code":5})", R"({"code":32,"content":{"account":"gp"}})", "2"}}) {
        // Facebook is asked first, so its reply is queued first.
        servers.web().answerNext("/openIdBind", each.facebook);
        servers.web().answerNext("/openIdBind", each.googlePlay);
        const std::size_t before = servers.web().requests().size();
        data()->publishChannel = each.channel;
        accounts()->clearBindStateInUserDefault();
        accounts()->dispatchBindCheckCall();
        ASSERT_TRUE(eventually([&] { return servers.web().requests().size() == before + 2; }));
        EXPECT_TRUE(eventually([&] { return stored("QuickLogin_BingStatus") == each.status; })) << each.status;
        // Makes sure that no request of this case is left to take a reply queued for the next.
        awaitAnswers();
    }
}

TEST_F(Account, LogInIsSigned) {
    accounts()->CallWebForUid("", "device", "21102", "ANDROID");
    ASSERT_TRUE(eventually([this] { return !servers.web().requests().empty(); }));
    // Searched with both separators, so that a longer value does not match.
    EXPECT_NE(servers.web().requests().front().find("&key=d41d8cd98f00b204e9800998ecf8427e&"), std::string::npos);
}

}
}
