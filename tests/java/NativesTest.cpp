/*
 * Calls the native methods as the Java shell does and checks their effect on the saved settings,
 * GlobalData, the notifications and the friend lists. Shell::call finds a method by class, name
 * and JNI descriptor, and Observer records what the notification center delivers. The fixture
 * claims the frame thread, so calls made directly by a test take effect at once, whereas calls
 * from another thread wait for the next main loop. Settings and GlobalData are shared by the
 * tests, so each test first sets the values on which it depends.
 */
#include <thread>

#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/app/shell/FrameThread.h"
#include "Classes/controller/facebook/socialNetwork.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "engine/device/Log.h"
#include "engine/device/Shell.h"

using namespace game;

namespace {
constexpr const char* natives = "org/lumo/ext/Native";
constexpr const char* values = "org/dro/VEK/Net";
constexpr const char* social = "com/dro/vek/sns/FBUtil";
// A JNI descriptor has to match the Java declaration exactly, return type included, or the method
// is not found.
constexpr const char* oneText = "(Ljava/lang/String;)V";
constexpr const char* twoTexts = "(Ljava/lang/String;Ljava/lang/String;)V";

void tell(const char* method, const std::string& text) { EXPECT_TRUE(Shell::call(natives, method, oneText, {text})) << method; }

// Creates a native object and returns its address as a Java long. The new object belongs to the
// caller until it is added to a container or, for a root, passed to nativeOnResponse; otherwise it
// is never released.
std::int64_t make(const char* method) {
    ShellValue handle;
    EXPECT_TRUE(Shell::call(values, method, "()J", {}, &handle));
    return std::get<std::int64_t>(handle);
}

/// Observer that records the notifications of one name, with the text of each.
struct Observer : Object {
    explicit Observer(const std::string& name) : name(name) {
        CCSafeNotificationCenter::sharedNotificationCenter()->addObserver(this, &Observer::onPost, name);
    }
    // Uses the name of the registration again, so that later posts no longer reach a destroyed
    // observer.
    ~Observer() override { CCSafeNotificationCenter::sharedNotificationCenter()->removeObserver(this, name); }
    void onPost(Object* object) {
        // A post without an object, or with one that is not a String, is recorded as "-", so it
        // still counts.
        auto* text = dynamic_cast<String*>(object);
        posts.push_back(text ? text->text() : "-");
    }
    std::string name;
    std::vector<std::string> posts;
};

struct NativesTest : testing::Test {
    void SetUp() override { frameThread::claim(); }
    void TearDown() override { FramePool::shared().drain(); }
    UserDefaults* settings = UserDefaults::sharedUserDefault();
    GlobalData* data = GlobalData::shared();
};
}

TEST_F(NativesTest, ShellBuildsATreeThatIsReleasedCompletely) {
    // Taken before anything is built, so that the final count reveals any object of the tree that
    // was not released.
    int living = engine::living::count();
    std::int64_t root = make("nativeCCDictionary"), list = make("nativeCCArray"), inner = make("nativeCCDictionary");
    Shell::call(values, "nativeAddStringToCCDictionary", "(JLjava/lang/String;Ljava/lang/String;)V",
                {inner, std::string("id"), std::string("7")});
    Shell::call(values, "nativeAddStringToCCArray", "(JLjava/lang/String;)V", {list, std::string("a")});
    // The list already holds the text "a" at index 0, so the inner dictionary gets index 1, where
    // the checks below look for it.
    Shell::call(values, "nativeAddCCObjectToCCArray", "(JJ)V", {list, inner});
    Shell::call(values, "nativeAddCCObjectToCCDictionary", "(JLjava/lang/String;J)V", {root, std::string("list"), list});

    // The handle is the object's address, so the test can inspect the tree directly. This is
    // allowed only until nativeOnResponse takes the root.
    auto* tree = reinterpret_cast<Dictionary*>(root);
    ASSERT_TRUE(tree->arrayForKey("list"));
    EXPECT_EQ(tree->arrayForKey("list")->retainCount(), 1) << "only the tree may hold the list";
    EXPECT_EQ(tree->arrayForKey("list")->dictAt(1)->stringForKey("id"), "7");
    // A count of 1 means that adding the object handed over the creator's reference. A second
    // reference would keep the object alive after its tree is gone.
    EXPECT_EQ(tree->arrayForKey("list")->dictAt(1)->retainCount(), 1);
    Shell::call(values, "nativeOnResponse", "(J)V", {root});
    // Objects waiting in the pool still count as living, so it is drained before the comparison.
    FramePool::shared().drain();
    EXPECT_EQ(engine::living::count(), living);
}

TEST_F(NativesTest, SettingsAndIdsAreSaved) {
    Shell::call(natives, "nativeSetConfig", twoTexts, {std::string("isBGMusicOn"), std::string("false")});
    // Reads the settings back from storage, so a value that was changed only in memory would not
    // pass.
    settings->reload();
    // The default is the opposite of the expected value, so a missing setting fails the check.
    EXPECT_FALSE(settings->getBoolForKey("isBGMusicOn", true)) << "the setting must be saved as a boolean";
    auto get = [](const std::string& key) {
        return Shell::callString(natives, "nativeGetConfig", "(Ljava/lang/String;)Ljava/lang/String;", {key});
    };
    EXPECT_EQ(get("isBGMusicOn"), "false");
    // An unknown key gives an empty text.
    EXPECT_EQ(get("none"), "");

    struct Case {
        const char* method;
        std::string* field;
    } cases[] = {{"nativeSetGcmRegisterId", &data->gcmRegisterId},
                 {"nativeSetParseRegisterId", &data->parseRegisterId},
                 {"nativeSetAdReferrer", &data->adReferrer},
                 {"nativeSetFromCountry", &data->fromCountry}};
    for (auto& each : cases) {
        // Each method receives its own name as the text, so a value written to the wrong field
        // cannot pass unnoticed.
        tell(each.method, each.method);
        EXPECT_EQ(*each.field, each.method);
    }
    std::string logged;
    // Collects the log only while the link is handed over. The link has to be saved, but its
    // content must not be logged.
    engine::log::setListener([&](engine::log::Level, const std::string& line) { logged += line; });
    tell("nativeAPPLink", "app://gift");
    engine::log::setListener(nullptr);
    settings->reload();
    EXPECT_EQ(settings->getStringForKey("fbAPPLink"), "app://gift");
    EXPECT_EQ(logged.find("gift"), std::string::npos) << "other applications may read a device's log";

    EXPECT_EQ(Shell::callString(natives, "nativeGetAFKText", "()Ljava/lang/String;"),
              "You have a free chance on the lottery. Click it to try your luck!");
    EXPECT_TRUE(Shell::call(natives, "nativeGetMultiLangText", "()Ljava/lang/String;"));
}

TEST_F(NativesTest, AnotherPlatformAccountClearsTheGameAccount) {
    Observer observer("msg_platformUID");
    // Stores the two ids of a game account. They are set just once, so the checks after each call
    // show whether they have survived the calls so far.
    auto keep = [&] {
        settings->setStringForKey("game_uid", "100001");
        settings->setStringForKey("account_uuid", "uuid");
    };
    settings->setStringForKey("platformUid", "p1");
    keep();
    // An empty id reaches GlobalData only: the saved "p1" and the game account stay, and no
    // notification is posted.
    tell("nativeSetPlatformUID", "");
    EXPECT_EQ(data->platformUid, "");
    EXPECT_EQ(settings->getStringForKey("platformUid"), "p1");
    EXPECT_EQ(settings->getStringForKey("game_uid"), "100001");
    EXPECT_EQ(observer.posts.size(), 0u);

    // The same id as the saved one keeps the game account but does post a notification.
    tell("nativeSetPlatformUID", "p1");
    EXPECT_EQ(settings->getStringForKey("game_uid"), "100001");
    EXPECT_EQ(observer.posts.size(), 1u);

    // A different id replaces "p1" and clears the game account, so that the new platform account
    // does not continue with the old one's ids.
    tell("nativeSetPlatformUID", "p2");
    settings->reload();
    // The default "absent" distinguishes a saved empty text, which is expected, from a missing
    // key.
    EXPECT_EQ(settings->getStringForKey("game_uid", "absent"), "");
    EXPECT_EQ(settings->getStringForKey("account_uuid", "absent"), "");
    EXPECT_EQ(settings->getStringForKey("platformUid"), "p2");
    EXPECT_EQ(observer.posts.size(), 2u);
}

TEST_F(NativesTest, LateAdvertisingIdIsUsed) {
    // With an empty state the id is stored in gaidState and gaid stays empty. Once the state is
    // "missed", the state is left alone and the id goes to gaid.
    data->gaid = data->gaidState = "";
    tell("nativeSetGaid", "early");
    EXPECT_EQ(data->gaidState, "early");
    EXPECT_EQ(data->gaid, "");
    data->gaidState = "missed";
    tell("nativeSetGaid", "late");
    EXPECT_EQ(data->gaidState, "missed");
    EXPECT_EQ(data->gaid, "late");
}

TEST_F(NativesTest, CallsOnOtherThreadsTakeEffectNextFrame) {
    Observer observer("X"), friends("MFBFriendsList"), bound("msgThirdPartyBindingBack");
    // gaidState has to be empty here, since with "missed" the id would go to gaid and the "g"
    // would not appear in the state text.
    data->adReferrer = data->gaidState = data->platformUid = "";
    settings->setStringForKey("facebookUserID", "");
    // Joins the four stored values and the number of posts from all three observers, so " 0" means
    // that nothing has happened yet.
    const auto state = [&] {
        return data->adReferrer + data->gaidState + data->platformUid + settings->getStringForKey("facebookUserID") + " " +
               std::to_string(observer.posts.size() + friends.posts.size() + bound.posts.size());
    };
    std::thread([] {
        tell("nativeSetAdReferrer", "r");
        tell("nativeSetGaid", "g");
        tell("nativeSetPlatformUID", "p");
        tell("nativePostNotification", "X");
        Shell::call(social, "nativeSendFriendsList", oneText, {std::string("[]")});
        Shell::call(social, "nativeBindingFBResult", "(ILjava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
                    {0, std::string("o"), std::string("f"), std::string("t"), std::string("n")});
    }).join();
    EXPECT_EQ(state(), " 0");
    Director::getInstance()->mainLoop(0);
    // One pass of the main loop carries out all the waiting calls: r, g, p and f are the stored
    // values, and each observer has one post. The f is the second text given to
    // nativeBindingFBResult.
    EXPECT_EQ(state(), "rgpf 3");
    // Clears the saved id again, as the settings outlast this test.
    settings->setStringForKey("facebookUserID", "");
}

TEST_F(NativesTest, ShellPostsNotifications) {
    Observer observer("X");
    tell("nativePostNotification", "X");
    Shell::call(natives, "nativePostNotificationArgs", twoTexts, {std::string("X"), std::string("7")});
    // The plain form posts no object, hence "-"; the form with an argument delivers it as a
    // String.
    EXPECT_EQ(observer.posts, (std::vector<std::string>{"-", "7"}));
}

TEST_F(NativesTest, FriendListsReachTheScreens) {
    // Each case names the method, the notification it must post, the list it fills and one value
    // to look up. Nested JSON is flattened: picture.data.url becomes "picture", and from.id
    // becomes "fromId".
    struct Case {
        const char *method, *notification, *json;
        Array* (*read)();
        const char *key, *expected;
    } cases[] = {
        {"nativeSendFriendsList", "MFBFriendsList", R"([{"id": "7", "name": "Zoë"}])", &socialNetwork::playingFriends, "name", "Zoë"},
        {"nativeSendInviteFriendsList", "MFBInviteFriends", R"([{"picture": {"data": {"url": "u"}}}])", &socialNetwork::invitableFriends,
         "picture", "u"},
        {"nativeSendRequestFriendsList", "FB_app_request_FriendsList", R"([{"from": {"id": "8"}}])", &socialNetwork::receivedRequests,
         "fromId", "8"}};
    for (const Case& each : cases) {
        Observer observer(each.notification);
        Shell::call(social, each.method, oneText, {std::string(each.json)});
        EXPECT_EQ(observer.posts.size(), 1u) << each.method;
        // Stops the test if the list is empty, because the next line reads its first element.
        ASSERT_EQ(each.read()->count(), 1u) << each.method;
        EXPECT_EQ(each.read()->dictAt(0)->stringForKey(each.key), each.expected);
    }
}

TEST_F(NativesTest, OnlySuccessfulSocialActionsAreReported) {
    Observer logIn("MFBLoginSucess"), feed("MFBFeedDialogResult"), request("MFBRequestResult");
    // The failure comes first, so a post made for it would stand in the record ahead of the
    // successful one.
    for (const bool succeeded : {false, true}) {
        Shell::call(social, "nativeSetIsLogin", "(ZLjava/lang/String;Ljava/lang/String;)V",
                    {succeeded, std::string("7"), std::string("Robin")});
        Shell::call(social, "nativeSetFeedDialogResult", "(I)V", {int(succeeded)});
        Shell::call(social, "nativeSetRequestResult", "(ILjava/lang/String;)V", {int(succeeded), std::string("r")});
        // The default -1 differs from both results, so a result that was not saved is noticed,
        // also for the failure.
        EXPECT_EQ(settings->getIntegerForKey("FB_RequestResult", -1), int(succeeded));
    }
    // One post for two calls: the failed log-in stays silent, and the successful one carries the
    // user's id.
    EXPECT_EQ(logIn.posts, std::vector<std::string>{"7"});
    EXPECT_EQ(settings->getStringForKey("tmpFaceBook_Name"), "Robin");
    EXPECT_EQ(feed.posts.size(), 1u);
    EXPECT_EQ(request.posts.size(), 2u) << "the screen reads the result itself";
}
