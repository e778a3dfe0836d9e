/*
 * Tests the way of a command to the server and back, and the handling of messages that the server
 * pushes. A command goes through the shared NetController, where an answerer function plays the
 * server, and its callback receives a NetResult in a later frame. Pushes are handed directly to
 * PushBase, which chooses a handler by the name in "cmd" and asks the flags in GlobalData whether
 * the push may pass. These flags and the controller are shared, so the tests set what they depend
 * on.
 */
#include "Classes/net/CommandBase.h"

#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/LOGGER.h"
#include "Classes/net/NetController.h"
#include "Classes/net/NetResult.h"
#include "Classes/net/PushBase.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

class Rename : public CommandBase {
public:
    explicit Rename(const std::string& name) : CommandBase("user.rename") { putParam("name", name); }
};

class Listener : public Object {
public:
    std::vector<std::string> heard;
    // Records the error code followed by the name in the data, by the data itself if it is a text,
    // or by "-" if it is neither. Code 0 with the name "Ann!" becomes "0Ann!", and a dictionary
    // without a name gives just "0".
    void onResult(Object* object) {
        auto* result = dynamic_cast<NetResult*>(object);
        auto* data = dynamic_cast<Dictionary*>(result->getData());
        auto* text = dynamic_cast<String*>(result->getData());
        heard.push_back(std::to_string(result->getErrorCode()) + (data ? data->stringForKey("name") : text ? text->text() : "-"));
    }
};

class Commands : public Stage {
protected:
    // Removes the controller together with its answerer, so that the next test starts without one.
    ~Commands() override { NetController::purgeShared(); }
    // The command is created with a reference that sendAndRelease() gives up, so it must not be
    // used afterwards.
    void send(const std::string& name) {
        auto* command = new Rename(name);
        command->setCallback(Callback::create(listener.get(), &Listener::onResult));
        command->sendAndRelease();
    }
    CCSafeObject<Listener> listener = engine::adopt(new Listener);
};

TEST_F(Commands, GetNoReplyWithoutAnAnswerer) {
    GlobalData::shared()->setWorldTime(1700000000);
    send("Ann");
    frames(2);
    EXPECT_THAT(listener->heard, testing::IsEmpty());
    // The callback holds the listener as long as the command exists. A count of 1 means that just
    // the test's own reference is left, so the command is gone although no reply came.
    EXPECT_EQ(listener->retainCount(), 1) << "the command was not released";

    NetController::shared()->setAnswerer([](const std::string& name, Dictionary* params) {
        EXPECT_EQ(name, "user.rename");
        // Commands carry the world time that was set at the start of the test.
        EXPECT_EQ(params->stringForKey("cmdBaseTime"), "1700000000");
        Dictionary* answer = Dictionary::create();
        // An empty name produces an error. The listener then receives a text instead of the
        // dictionary: its record is code 4 followed by "105509", without the "!" of the name.
        if (params->stringForKey("name").empty()) answer->setString("105509", "errorCode");
        answer->setString(params->stringForKey("name") + "!", "name");
        return answer;
    });
    send("Ann");
    send("");
    EXPECT_THAT(listener->heard, testing::IsEmpty()) << "the callback must not run before the sender has finished";
    frames(2);
    EXPECT_THAT(listener->heard, testing::ElementsAre("0Ann!", "4105509"));
    EXPECT_EQ(listener->retainCount(), 1);
}

TEST_F(Commands, IgnoreRepliesToOthers) {
    // The test keeps its own reference here, because it hands the replies to the command itself
    // and needs it after the first one.
    const CCSafeObject<Rename> command = engine::adopt(new Rename("Ann"));
    command->setCallback(Callback::create(listener.get(), &Listener::onResult));
    Dictionary* reply = Dictionary::create();
    reply->setString("logout", "cmd");
    reply->setObject(Dictionary::create(), "params");
    EXPECT_FALSE(command->handleRecieve(reply));
    reply->setString("user.rename", "cmd");
    EXPECT_TRUE(command->handleRecieve(reply));
    // A repeated reply is still recognised as belonging to this command, but must not run the
    // callback again.
    EXPECT_TRUE(command->handleRecieve(reply));
    EXPECT_THAT(listener->heard, testing::ElementsAre("0")) << "the callback must run only once";
}

std::vector<std::string> s_pushed;
void hear(Dictionary* push) { s_pushed.push_back(push->stringForKey("cmd")); }
// Creating the entries makes the handlers known to PushBase, as nothing else passes this table on.
// "push.nobody", used below, is left out so that one push has no handler.
PushEntry s_entries[] = {{"push.pay", hear}, {"init", hear}, {"push.test", hear}, {"push.territory.turret.update", hear}};

TEST_F(Commands, PushesAreIgnoredUntilTheGameIsReady) {
    // Starts with new global data, in which isPushReady is not set yet.
    GlobalData::purgeData();
    GlobalData* data = GlobalData::shared();
    auto push = [](const char* name) {
        Dictionary* event = Dictionary::create();
        event->setString(name, "cmd");
        event->setObject(Dictionary::create(), "params");
        PushBase::handleResponse(event);
        return event;
    };
    // Before the game is ready, "init" passes and "push.test" does not. Afterwards "push.test"
    // passes, a push without a handler is ignored, and the turret update has to wait until
    // functionOn3K7 is set. Of these six pushes, three are heard.
    push("push.test");
    push("init");
    data->isPushReady = true;
    push("push.test");
    push("push.nobody");
    push("push.territory.turret.update");
    data->functionOn3K7 = 1;
    push("push.territory.turret.update");
    EXPECT_THAT(s_pushed, testing::ElementsAre("init", "push.test", "push.territory.turret.update"));

    data->isInBackground = true;
    push("push.pay");
    push("push.test");
    // In the background no handler runs, so the count stays at 3. The second payment push replaces
    // what was stored before, and the same object is kept, not a copy.
    Dictionary* latest = push("push.pay");
    EXPECT_EQ(s_pushed.size(), 3u);
    EXPECT_EQ(data->storedPush, latest);
    data->isInBackground = false;
}

TEST_F(Commands, ServerStopIsAnnouncedInWholeMinutes) {
    class Dialogs : public ConnectionDialogs {
    public:
        std::vector<int> minutes;
        int endings = 0;
        void announceStop(double, int left) override { minutes.push_back(left); }
        void endGame(const std::string&) override { ++endings; }
    } dialogs;
    // `dialogs` is a local object, so it has to be taken out of use before the test ends.
    ConnectionDialogs::use(&dialogs);
    GlobalData::shared()->isPushReady = true;
    GlobalData::shared()->setWorldTime(1700000000);
    auto push = [](const char* name, const char* key, double value) {
        Dictionary* event = Dictionary::create();
        event->setString(name, "cmd");
        event->setObject(Dictionary::create(), "params");
        event->dictForKey("params")->setObject(Real::create(value), key);
        PushBase::handleResponse(event);
    };
    // The time left is rounded down to minutes: 59.9 seconds give 0 and 61 seconds give 1.
    push("push.server.tostop", "time", 1700000059.9);
    push("push.server.tostop", "time", 1700000061);
    // The two stop pushes differ only in the value of "t", and just one of them may end the game.
    push("push.server.stop", "t", 0);
    push("push.server.stop", "t", 1);
    ConnectionDialogs::use(nullptr);
    EXPECT_THAT(dialogs.minutes, testing::ElementsAre(0, 1));
    EXPECT_EQ(dialogs.endings, 1);
}

// Dictionaries are written with their type and nested ones in braces. List items are joined by
// commas, so an empty text and 2 become ",2". A boolean has no form of its own in the log.
TEST_F(Commands, AreLoggedInOneLine) {
    Dictionary* inner = Dictionary::create();
    inner->setInteger(5, "level");
    Array* list = Array::create();
    list->addObject(String::create(""));
    list->addObject(Integer::create(2));
    Dictionary* message = Dictionary::create();
    message->setString("Ann", "name");
    message->setObject(inner, "lord");
    message->setObject(list, "list");
    message->setBool(true, "on");
    EXPECT_EQ(LOGGER::serverMsgToString(message),
              "[server]{(string)name:Ann,(dictionary)lord:{(int)level:5},(int)list:,2,(other data type)on:other data type}");
    EXPECT_EQ(LOGGER::msgToString(Dictionary::create()), "{}");
    // The second argument of the login must not appear in the log line.
    EXPECT_EQ(LOGGER::sendLoginClientMsgString("ann", "secret", "z", nullptr).find("secret"), std::string::npos);
}

}
}
