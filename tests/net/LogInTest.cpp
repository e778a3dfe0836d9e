/*
 * Logs the game in to a real local game server, where the scripted tests supply the replies
 * themselves, and checks that the state arrives, that requests are answered and that a refusal is
 * explained. The server works on its own threads, so the tests wait with eventually() until a
 * state or a dialog has been recorded.
 */
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/engine.h"
#include "Classes/net/ConnectionDialogs.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/lord.h"
#include "DseInit.pb.h"
#include "tests/support/ServerStage.h"

namespace game {
namespace {

// Grows over the whole run; the expected sizes 1 and 2 assume that it was empty at the start.
std::vector<DseInit> s_states;
ReplyEntry<DseInit> s_entry([](const DseInit& state) { s_states.push_back(state); });

class Dialogs : public ConnectionDialogs {
public:
    std::vector<std::string> endings;
    void offerReconnect(Callback*) override { endings.push_back(texts::connectionLost); }
    void endGame(const std::string& textId) override { endings.push_back(textId); }
    // No question is ever answered here, so one counts as open from the first ending onwards.
    bool isQuestionOpen() const override { return !endings.empty(); }
};

class LogIn : public ServerStage {
protected:
    LogIn() { ConnectionDialogs::use(&dialogs); }
    ~LogIn() override {
        link->CloseConnect();
        ConnectionDialogs::use(nullptr);
    }

    Dialogs dialogs;
    NetManager* link = NetManager::getInstance();
};

TEST_F(LogIn, StateIsSentAgainAfterEachReconnect) {
    link->setAccount(server::LocalServers::uid);
    Settings::set("token", servers.token());
    link->StartConnect("127.0.0.1", std::to_string(servers.game().port()));
    ASSERT_TRUE(eventually([&] { return s_states.size() == 1; }));
    EXPECT_EQ(s_states[0].userid(), server::LocalServers::uid);
    EXPECT_GT(s_states[0].building_size(), 1);

    int answers = 0;
    for (int requests = 1; requests <= 10; ++requests) {
        request::activeStatuses(Outcome().granted([&] { ++answers; }));
        // Run more frames for the first reply: the server sends pushes before it, and the client handles one message per frame.
        frames(requests == 1 ? 20 : 1);
        EXPECT_EQ(answers, requests) << "a frame began before the reply had arrived";
    }

    // Switched on just before the loss, so that the second state arrives without a dialog.
    link->setAutoConnect(true);
    servers.game().closeConnections();
    EXPECT_TRUE(eventually([&] { return s_states.size() == 2; }));
    EXPECT_THAT(dialogs.endings, testing::IsEmpty());
}

TEST_F(LogIn, UnknownPlayerIsToldTheReason) {
    link->setAccount("999");
    Settings::set("token", servers.token());
    link->StartConnect("127.0.0.1", std::to_string(servers.game().port()));
    ASSERT_TRUE(eventually([&] { return !dialogs.endings.empty(); }));
    // Gives a second dialog time to appear: the closing that follows a refusal must not be
    // reported as a lost connection too.
    frames(10);
    EXPECT_EQ(dialogs.endings.size(), 1u);
    EXPECT_NE(dialogs.endings[0], texts::connectionLost);
}

}
}
