#include <thread>

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/city.h"
#include "Classes/net/request/lord.h"
#include "DceInit.pb.h"
#include "DceVersion.pb.h"
#include "DseAuthState.pb.h"
#include "DseExceptionPush.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DseInit.pb.h"
#include "DseVersion.pb.h"
#include "engine/run/Errands.h"
#include "tests/net/ScriptedServer.h"
#include "tests/support/Stage.h"

namespace game {
namespace {

// The replies that the game has handled, in order.
std::vector<std::string> s_handled;

ReplyEntry<DseInit> s_init([](const DseInit& state) { s_handled.push_back("state of " + state.name()); });
// The name in the reply chooses how the request ends: "refused" fails it, an empty name grants it
// without an answer, and another name is handed to the callback as a String. The note in s_handled
// comes first, so it also counts replies whose index belongs to no waiting request.
ReplyEntry<DseGetUserInfo> s_profile([](const DseGetUserInfo& reply, int index) {
    s_handled.push_back("profile of " + reply.name());
    if (reply.name() == "refused") return NetManager::getInstance()->refuse(index, nullptr);
    NetManager::getInstance()->executeCallbackFunc(index, reply.name().empty() ? nullptr : String::create(reply.name()));
});

class Dialogs : public ConnectionDialogs {
public:
    std::vector<std::string> shown;
    // Holds the offered callback until the test answers. While it is set, isQuestionOpen() reports
    // a dialog on screen; tests set it to null to close the dialog without reconnecting.
    CCSafeObject<Callback> reconnect;

    void offerReconnect(Callback* callback) override {
        shown.push_back(texts::connectionLost);
        reconnect = callback;
    }
    void endGame(const std::string& textId) override { shown.push_back(textId); }
    bool isQuestionOpen() const override { return reconnect; }
    void tell(const std::string& text) override { shown.push_back(text); }
    // The callback is moved into a temporary first: the question then counts as closed while the
    // callback runs, and the temporary keeps the callback alive until it returns.
    void answer() { CCSafeObject<Callback>(std::move(reconnect))->execute(); }
};

class Listener : public Object {
public:
    std::vector<std::string> heard;
    // A missing answer becomes "none", so a failed request leaves a trace in the list too.
    void onAnswer(Object* answer) { heard.push_back(!answer ? "none" : static_cast<Value*>(answer)->stringValue()); }
    void onSuccess() { heard.push_back("done"); }
};

class Link : public Stage {
protected:
    // Automatic reconnecting is off by default here, so that a lost connection leads straight to
    // the dialog. Tests that want the retries switch it on after connecting.
    Link() {
        s_handled.clear();
        ConnectionDialogs::use(&dialogs);
        data()->clientVersion = "1.2.3";
        link->setAccount("10017");
        Settings::set("token", "1234567890123");
        link->setAutoConnect(false);
    }
    ~Link() override {
        // The connection must end while the dialogs are still registered, and they must be
        // unregistered before the member is destroyed, because the singleton would otherwise keep
        // a pointer to it.
        link->CloseConnect();
        ConnectionDialogs::use(nullptr);
    }

    // Ends with an established link. The first thing a client sends is a plain text line with
    // account and token; it has to be read here, or a later readRequest() would meet it instead of
    // a message.
    void connect() {
        link->StartConnect("127.0.0.1", peer.port());
        ASSERT_TRUE(peer.accept());
        EXPECT_EQ(peer.readLine(), "a,10017,1234567890123");
        frames();
        ASSERT_TRUE(link->isConnected());
    }
    /// Also waits until the game has received everything that the peer has sent, has no room for more, or has noticed the end of the
    /// connection.
    bool areOthersDone() override {
        const Socket::Progress here = progress();
        // While the attempt is running there is no port to compare yet, so the frame has to wait.
        if (here.isConnecting) return false;
        // Byte counts can only be compared if the peer talks to this very socket. After a loss or
        // before an accept the ports differ, and the usual condition has to do.
        if (!here.port || here.port != peer.clientPort()) return Stage::areOthersDone();
        // A full buffer counts as done, since it empties only when further frames handle messages;
        // waiting for equal byte counts would then never end. After the peer hangs up,
        // isConnected() keeps the wait going until the game's side has changed too.
        return here.isFull || (Stage::areOthersDone() && peer.isConnected() && here.receivedBytes == peer.writtenBytes());
    }
    Socket::Progress progress() const { return link->getSocket().getProgress(); }
    /// Accepts the player, so that the game begins to load.
    void admit() {
        DseAuthState pass;
        pass.set_pass(true);
        pass.set_type(0);
        pass.set_leftmin(0);
        pass.set_todayfirstlogin(false);
        peer.write(ScriptedServer::frame(515, 0, pass));
        frames();
    }
    // Both results go to the same method, so the list shows a granted request by its text and a
    // failed one as "none".
    Outcome listen() { return Outcome(listener).granted(&Listener::onAnswer).failed(&Listener::onAnswer); }
    static std::string profile(int index, const std::string& name) {
        DseGetUserInfo reply;
        reply.set_name(name);
        return ScriptedServer::frame(522, index, reply);
    }

    ScriptedServer peer;
    Dialogs dialogs;
    CCSafeObject<Listener> listener = engine::adopt(new Listener);
    NetManager* link = NetManager::getInstance();
};

// Follows the whole exchange: admission makes the game send 1046, the answer 543 makes it send
// 1033, and the answer 524 brings the state. Each step is triggered by the reply before it.
TEST_F(Link, LogInLeadsToTheInitialState) {
    connect();
    admit();
    EXPECT_EQ(peer.readRequest().id, 1046);

    // The setting holds two addresses separated by a space. The first becomes the download
    // address, and the one in the server's reply is not used.
    Settings::set("store", "market://details?id=own https://own.example/");
    DseVersion version;
    version.set_updatetype(1);
    version.set_downloadurl("https://elsewhere.example/game");
    version.set_srvversion("9");
    peer.write(ScriptedServer::frame(543, 0, version));
    frames();
    EXPECT_EQ(peer.readRequest().id, 1033);
    EXPECT_EQ(data()->serverVersion, "9");
    EXPECT_EQ(data()->updateType, 0) << "only the store in the game's own configuration may be opened";
    EXPECT_EQ(data()->updateDownloadUrl, "market://details?id=own");

    DseInit state;
    state.set_name("Ann");
    peer.write(ScriptedServer::frame(524, 0, state));
    frames();
    EXPECT_THAT(s_handled, testing::ElementsAre("state of Ann"));
    EXPECT_THAT(dialogs.shown, testing::IsEmpty());
}

// Checks the deadline at both points where the log-in can stall: before the version reply and
// after it. 59 seconds must pass quietly; by 63 seconds the loss must be reported.
TEST_F(Link, LogInThatGetsNoStateEndsAfterAMinute) {
    for (const bool sendsVersion : {false, true}) {
        SCOPED_TRACE(sendsVersion);
        connect();
        admit();
        if (sendsVersion) peer.write(ScriptedServer::frame(543, peer.readRequest().index, DseVersion()));
        frames(59, 1);
        EXPECT_THAT(dialogs.shown, testing::IsEmpty());
        frames(4, 1);
        // The exchange empties the list as it reads it, so the second round starts without the
        // first round's entry.
        EXPECT_THAT(std::exchange(dialogs.shown, {}), testing::ElementsAre(texts::connectionLost));
        dialogs.reconnect = nullptr;
    }
}

// The name alone has 100 characters, so sending 5 bytes every 5 seconds takes at least 100
// seconds, well over the one-minute limit. The log-in survives only if arriving bytes extend the
// wait.
TEST_F(Link, AStateThatArrivesSlowlyIsAwaited) {
    for (const bool isComplete : {true, false}) {
        SCOPED_TRACE(isComplete);
        connect();
        admit();
        peer.write(ScriptedServer::frame(543, peer.readRequest().index, DseVersion()));
        frames();
        DseInit state;
        state.set_name(std::string(100, 'n'));
        const std::string reply = ScriptedServer::frame(524, peer.readRequest().index, state);
        std::size_t sent = 0;
        // Stops with 1 to 5 bytes left over, so the message is still incomplete when the dialogs
        // are checked.
        for (; sent + 5 < reply.size(); sent += 5) {
            peer.write(reply.substr(sent, 5));
            frames(5, 1);
        }
        EXPECT_THAT(dialogs.shown, testing::IsEmpty());
        if (isComplete) peer.write(reply.substr(sent));
        frames(75, 1);
        // The list is not cleared between the rounds: the 1 comes from the complete reply of the
        // first round, and the second round must add nothing.
        EXPECT_EQ(s_handled.size(), 1u);
        EXPECT_EQ(dialogs.shown.size(), isComplete ? 0u : 1u) << "a reply that stops in the middle is not awaited forever";
        dialogs.reconnect = nullptr;
    }
}

TEST_F(Link, RefusedLogInsReportTheReasonAndStop) {
    connect();
    for (int type : {1, 2, 3}) {
        DseAuthState refusal;
        refusal.set_pass(false);
        refusal.set_type(type);
        refusal.set_leftmin(0);
        refusal.set_todayfirstlogin(false);
        peer.write(ScriptedServer::frame(515, -1, refusal));
    }
    // Three refusals are sent but two reports are expected. The spare frames would reveal a third
    // one.
    frames(6);
    EXPECT_THAT(dialogs.shown, testing::ElementsAre(texts::accountCannotEnter, texts::serverUnderMaintenance));
    EXPECT_EQ(peer.readRequest(20).id, 0);
}

// The frames add up to 3.2 and then 4.1 seconds, so the first heartbeat falls into the second
// step. Another 3.5 seconds are too short for the next one.
TEST_F(Link, HeartbeatIsSentEveryFourSeconds) {
    connect();
    frames(1, 3.2f);
    EXPECT_EQ(peer.readRequest(20).id, 0);
    frames(1, 0.9f);
    EXPECT_EQ(peer.readRequest().id, 1032);
    frames(1, 3.5f);
    EXPECT_EQ(peer.readRequest(20).id, 0);
    clock::advance(-3600);
    // This short frame lets the link meet the clock that was set back by an hour; the following
    // 4.1 seconds are then a full interval by the new time.
    frames(1, 0.1f);
    frames(1, 4.1f);
    EXPECT_EQ(peer.readRequest().id, 1032) << "setting the clock back must not stop the heartbeat";
}

TEST_F(Link, CallbacksReceiveTheirOwnReplyOnce) {
    connect();
    request::profile("1", listen());
    // Indices count up by one per request, so the other four follow from this one as first + 1 to
    // first + 4.
    const int first = peer.readRequest().index;
    request::profile("2", listen());
    request::profile("3", Outcome(listener).granted(&Listener::onSuccess));
    request::profile("4", listen());
    request::profile("5", Outcome(listener).granted(&Listener::onSuccess));
    // The replies arrive together and out of order, one of them twice, and one without a request.
    peer.write(profile(first + 1, "second") + profile(first, "first") + profile(first, "again") + profile(-1, "push") +
               profile(first + 2, "") + profile(first + 3, "refused") + profile(first + 4, "refused"));
    frames(7);
    ASSERT_EQ(s_handled.size(), 7u);
    // Seven replies leave four entries. The repeated reply and the push find no callback, and the
    // last refusal belongs to a request that has no failure handler. The empty name yields "done",
    // the refusal of the fourth request "none".
    EXPECT_THAT(listener->heard, testing::ElementsAre("second", "first", "done", "none"));
    EXPECT_EQ(listener->retainCount(), 1) << "an answered request must release its screen";
}

// Other tests rely on this pace when they choose how many frames to run for a number of replies.
TEST_F(Link, OneReplyIsHandledPerFrame) {
    connect();
    peer.write(profile(-1, "a") + profile(-1, "b"));
    frames();
    EXPECT_EQ(s_handled.size(), 1u);
    frames();
    EXPECT_EQ(s_handled.size(), 2u);
}

TEST_F(Link, LostConnectionFailsItsRequests) {
    connect();
    request::profile("1", listen());
    request::profile("2", Outcome(listener).granted(&Listener::onSuccess));
    const int lost = peer.readRequest().index;
    // Replies that the server sent before it closed the connection must still be handled.
    peer.write(profile(-1, "last words") + profile(-1, "very last"));
    // Takes the second request off the socket before hanging up. Closing a TCP socket with unread
    // input can reset the connection, and the replies just written could be lost with it.
    peer.readRequest();
    peer.hangUp();
    frames(10);
    EXPECT_THAT(s_handled, testing::ElementsAre("profile of last words", "profile of very last"));
    // There is a single "none" because the second request did not ask to be told of failures.
    EXPECT_THAT(listener->heard, testing::ElementsAre("none"));
    EXPECT_THAT(dialogs.shown, testing::ElementsAre(texts::connectionLost));

    request::profile("3", listen());
    EXPECT_EQ(listener->heard.size(), 1u) << "the callback must not run before the caller has finished";
    frames();
    EXPECT_THAT(listener->heard, testing::ElementsAre("none", "none"));

    dialogs.answer();
    ASSERT_TRUE(peer.accept());
    EXPECT_EQ(peer.readLine(), "a,10017,1234567890123");
    // This index belongs to the lost connection. The reply is still handled, but its callback has
    // already been told of the failure and must not run again.
    peer.write(profile(lost, "late"));
    frames(2);
    EXPECT_EQ(s_handled.size(), 3u);
    EXPECT_EQ(listener->heard.size(), 2u);
    EXPECT_EQ(peer.readRequest(20).id, 0) << "an earlier request was sent again";
}

// The limit ends the waiting state, not the request: the flag falls between 59 and 61 seconds
// without a call to the listener, and a late reply still reaches it, though just once.
TEST_F(Link, MissingReplyEndsTheWaitAfterAMinute) {
    connect();
    bool isWaiting = false;
    request::profile("1", listen().raising(isWaiting));
    const int asked = peer.readRequest().index;
    frames(59, 1);
    EXPECT_TRUE(isWaiting) << "the wait ended too early for a slow phone";
    frames(2, 1);
    EXPECT_FALSE(isWaiting);
    EXPECT_THAT(listener->heard, testing::IsEmpty());
    peer.write(profile(asked, "late") + profile(asked, "again"));
    frames(2);
    EXPECT_EQ(s_handled.size(), 2u);
    EXPECT_THAT(listener->heard, testing::ElementsAre("late"));
    EXPECT_THAT(dialogs.shown, testing::IsEmpty());
}

// Unlike the ordinary request above, an unanswered payment fails after the minute and takes the
// connection down, so that the player logs in again.
TEST_F(Link, PaymentWithoutAReplyCausesANewLogIn) {
    connect();
    request::rentQueue(102, listen());
    frames(59, 1);
    EXPECT_THAT(listener->heard, testing::IsEmpty());
    frames(3, 1);
    EXPECT_THAT(listener->heard, testing::ElementsAre("none"));
    EXPECT_THAT(dialogs.shown, testing::ElementsAre(texts::connectionLost));
}

TEST_F(Link, ReconnectsByItselfWithGrowingPauses) {
    connect();
    link->setAutoConnect(true);
    peer.stopListening();
    peer.hangUp();
    // Frames last 0.1 seconds, so the counts stand for pauses of 0.1, 1, 2 and 4 seconds. A new
    // attempt shows as a changed socket number; the limit of 1000 frames ends the loop if no
    // attempt comes.
    for (const int tenths : {1, 10, 20, 40}) {
        int count = 0;
        for (const int last = progress().number; progress().number == last && count < 1000; ++count) frames(1, 0.1f);
        EXPECT_NEAR(count, tenths, 1);
    }
    EXPECT_THAT(dialogs.shown, testing::IsEmpty());
    frames(15, 0.1f);
    ASSERT_THAT(dialogs.shown, testing::ElementsAre(texts::connectionLost)) << "the player does not learn that the connection is lost";

    peer.listenAgain();
    dialogs.answer();
    ASSERT_TRUE(peer.accept());
    frames();
    ASSERT_TRUE(link->isConnected());
    peer.hangUp();
    frames(2);
    EXPECT_EQ(dialogs.shown.size(), 2u) << "the next loss must open a dialog again";
}

// One call of expectLoss() covers one loss. After the first hang-up the link returns by itself,
// even with automatic reconnecting off; the second hang-up is unexpected and opens the dialog.
TEST_F(Link, OnlyAnExpectedLossShowsNoDialog) {
    connect();
    link->expectLoss();
    for (const std::size_t questions : {0, 1}) {
        peer.hangUp();
        frames(2);
        EXPECT_EQ(dialogs.shown.size(), questions);
        if (questions) break;
        ASSERT_TRUE(peer.accept());
        frames();
        ASSERT_TRUE(link->isConnected());
    }
}

// The announcement must hold until the loss is noticed, however long that takes: with 200 messages
// at one per frame the end is reached after some 200 frames, and in the other case the first frame
// alone lasts 3 seconds.
TEST_F(Link, AnExpectedLossMayBeNoticedLate) {
    constexpr int manyMessages = 200;
    const struct {
        const char* reason;
        int messages;
        float firstFrame;
    } cases[] = {{"many messages wait to be handled", manyMessages, frameTime}, {"the first frame takes long", 0, 3}};
    connect();
    for (const auto& [reason, messages, firstFrame] : cases) {
        SCOPED_TRACE(reason);
        s_handled.clear();
        for (int i = 0; i < messages; ++i) peer.write(profile(-1, "waiting"));
        peer.hangUp();
        link->expectLoss();
        frames(1, firstFrame);
        frames(messages + 2);
        EXPECT_EQ(s_handled.size(), size_t(messages));
        EXPECT_THAT(dialogs.shown, testing::IsEmpty());
        ASSERT_TRUE(peer.accept());
        frames();
        ASSERT_TRUE(link->isConnected());
    }
}

TEST_F(Link, TakesBurstsLargerThanItsBuffer) {
    connect();
    std::string burst;
    const std::string name(100000, 'n');
    for (int i = 0; i < 20; ++i) burst += profile(-1, name);
    // The burst is about 2 MB and the game makes room only while frames run, so writing it on the
    // test's own thread could block for good.
    std::thread writer([&, errand = errands::begin()] { peer.write(burst); });
    EXPECT_TRUE(runUntil([&] { return s_handled.size() == 20; }, 20));
    // Must be reached even if the check above fails, which is why that check is not an ASSERT:
    // destroying a thread that was not joined ends the program, and the thread still uses the
    // local burst.
    writer.join();
    EXPECT_TRUE(link->isConnected());
}

TEST_F(Link, DamagedMessagesAreNotHandled) {
    connect();
    request::profile("1", listen());
    const int index = peer.readRequest().index;
    DseGetUserInfo reply;
    reply.set_name("half a reward");
    reply.set_userid("1");
    std::string cut = reply.SerializeAsString();
    // Without its last byte the final field is incomplete, so parsing fails although the frame
    // around it is intact.
    cut.pop_back();
    peer.write(ScriptedServer::frame(522, index, cut) + ScriptedServer::frame(518, -1, "any") + ScriptedServer::frame(600, -1, "any"));
    frames(4);
    // The reported length is 6 more than the payload. The messages 518 and 600 cause no report.
    EXPECT_THAT(dialogs.shown, testing::ElementsAre(text::format("MessageError nType:522 nIndex:%d nLength%zu", index, cut.size() + 6)));
    EXPECT_THAT(s_handled, testing::IsEmpty());
    // The request must fail when its reply cannot be read, or its caller would go on waiting.
    EXPECT_THAT(listener->heard, testing::ElementsAre("none"));
    EXPECT_TRUE(link->isConnected());

    peer.write(std::string(10, '\0'));
    frames(2);
    EXPECT_EQ(dialogs.shown.back(), texts::connectionLost) << "an invalid frame must close the connection";
    EXPECT_TRUE(peer.isLeft());
}

TEST_F(Link, ConnectionStaysClosedAfterALogInElsewhere) {
    connect();
    DseExceptionPush push;
    push.set_type(1);
    peer.write(ScriptedServer::frame(548, -1, push));
    frames();
    EXPECT_TRUE(peer.isLeft());
    frames(10);
    EXPECT_THAT(dialogs.shown, testing::ElementsAre(texts::someoneElseLoggedIn));

    // The closing applies to that connection alone: after a new log-in, a loss is reported as
    // usual.
    connect();
    peer.hangUp();
    frames(2);
    EXPECT_EQ(dialogs.shown.back(), texts::connectionLost);
}

TEST_F(Link, AbandonedConnectionAttemptIsClosed) {
    link->StartConnect("127.0.0.1", peer.port());
    link->CloseConnect();
    // Two outcomes are right, depending on timing: the attempt never reached the peer, or it was
    // accepted and then closed by the game.
    EXPECT_TRUE(!peer.accept(200) || peer.isLeft());
    frames(10);
    EXPECT_FALSE(link->isConnected() || link->isConnecting());
    EXPECT_THAT(dialogs.shown, testing::IsEmpty());

    link->StartConnect("127.0.0.1", "no such port");
    frames(2);
    EXPECT_EQ(dialogs.shown.size(), 1u);
    link->StartConnect("", "");
    frames(10);
    EXPECT_EQ(dialogs.shown.size(), 1u);
}

}
}
