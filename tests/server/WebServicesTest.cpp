/*
 * Checks the HTTP side of the local servers: log-in, new games, account bindings and replies that
 * a test has set. The servers start afresh before each test. A test posts targets through `ask`
 * and checks the parsed JSON, while the HTTP code of the latest request stays in `status`. Later
 * requests often depend on what earlier ones changed on the server, so their order matters.
 */
#include "engine/device/Files.h"
#include "engine/device/HttpClient.h"
#include "engine/device/Json.h"
#include "server/LocalServers.h"

using namespace engine;

namespace {
class WebServices : public testing::Test {
protected:
    void SetUp() override { ASSERT_TRUE(servers.start()); }

    Json ask(const std::string& target) {
        const Ref<HttpRequest> request = new HttpRequest;
        // The `Ref` holds a reference of its own, so give up the one from `new`; otherwise the
        // request would leak. The response below works the same way.
        request->release();
        request->setRequestType(HttpRequest::Type::Post);
        request->setUrl(servers.web().address() + target);
        const Ref<HttpResponse> response = new HttpResponse(request);
        response->release();
        client->perform(*request, *response);
        // Stored before parsing, so a test can check the code even if the body is not JSON.
        status = response->getResponseCode();
        return Json::parse(response->getResponseData());
    }

    server::LocalServers servers;
    Ref<HttpClient> client = HttpClient::getInstance();
    long status = 0;
};
}

TEST_F(WebServices, LogInReturnsTheGameServersAddress) {
    const Json answer = ask("/login?openid=&uniqueCode=1_21102_d&channel=21102&deviceCode=d&deviceType=ANDROID&key=k&fromCountry=");
    // The default of -1 keeps a reply without a code from passing as success, which is 0.
    EXPECT_EQ(0, answer.getInt("code", -1));
    const Json content = answer.item("content");
    EXPECT_EQ(server::LocalServers::openId, content.getString("openid"));
    EXPECT_EQ(server::LocalServers::uid, content.getString("uid"));
    EXPECT_EQ("127.0.0.1", content.getString("server"));
    EXPECT_EQ(servers.game().port(), content.getInt("port"));
}

TEST_F(WebServices, UnknownAccountsGetANewGame) {
    const std::string uid = ask("/login?openid=new-1").item("content").getString("uid");
    EXPECT_NE(server::LocalServers::uid, uid);
    EXPECT_TRUE(servers.game().hasPlayer(uid));
    // A restart gives out a different account. The log-in after it must still find the game of
    // "new-1" under the same uid.
    EXPECT_NE("new-1", ask("/restart?channel=1042").item("content").getString("openid"));
    EXPECT_EQ(uid, ask("/login?openid=new-1").item("content").getString("uid"));
}

TEST_F(WebServices, DevicesWithoutAccountGetTheLatestGame) {
    const std::string latest = ask("/restart?channel=1042").item("content").getString("openid");
    ask("/login?openid=" + latest);
    EXPECT_EQ(latest, ask("/login?openid=").item("content").getString("openid"));
}

TEST_F(WebServices, ACopiedGameContinuesOnAnotherDevice) {
    server::LocalServers::Options options;
    options.file = Files::shared()->getWritablePath() + "copied realm";
    // `SetUp` has already started the servers with default options, so stop them before starting
    // again with this file.
    servers.stop();
    ASSERT_TRUE(servers.start(options));
    const auto logIn = [this](const std::string& device, const std::string& account) {
        return ask("/login?deviceCode=" + device + "&openid=" + account).item("content").getString("openid");
    };
    const std::string latest = ask("/restart?channel=1042").item("content").getString("openid");
    EXPECT_EQ(latest, logIn("old", latest));
    // The account asked for and the one returned differ here: the first request from "new" still
    // gets the latest game. Only the same request repeated, on the next line, gets the account it
    // names.
    EXPECT_EQ(latest, logIn("new", server::LocalServers::openId)) << "the new device remembers an earlier game";
    EXPECT_EQ(server::LocalServers::openId, logIn("new", server::LocalServers::openId)) << "the player has changed the account";
}

TEST_F(WebServices, BindingsAndNewGamesAreKept) {
    // Code 33 is the reply while no account is bound. It must come back after the unbinding below.
    EXPECT_EQ(33, ask("/openIdBind?openid=local-1&channel=21101").getInt("code"));
    EXPECT_EQ(0, ask("/account?openid=local-1&channel=21101&account=a%20b").getInt("code"));
    // The account was sent as "a%20b", so this also checks that the server decodes the target. The
    // next line looks up the same binding in the other direction, from account to openid.
    EXPECT_EQ("a b", ask("/openIdBind?openid=local-1&channel=21101").item("content").getString("account"));
    EXPECT_EQ("local-1", ask("/account?type=isbind&channel=21101&account=a%20b").item("content").getString("openid"));
    EXPECT_EQ(0, ask("/account?type=unbind&openid=local-1&channel=21101&account=a%20b").getInt("code"));
    EXPECT_EQ(33, ask("/openIdBind?openid=local-1&channel=21101").getInt("code"));

    const std::string openId = ask("/restart?channel=1042").item("content").getString("openid");
    const std::string uid = ask("/login?openid=" + openId).item("content").getString("uid");
    EXPECT_NE(server::LocalServers::uid, uid);
    EXPECT_TRUE(servers.game().hasPlayer(uid));
}

TEST_F(WebServices, TestsCanSetTheReplies) {
    servers.web().refuseNext("/login", 7);
    // The refusal is used up by one request: the first log-in gets 7, the second 0.
    EXPECT_EQ(7, ask("/login?openid=").getInt("code"));
    EXPECT_EQ(0, ask("/login?openid=").getInt("code"));
    servers.web().answerNext("/status", "broken", 500);
    ask("/status");
    EXPECT_EQ(500, status);
    servers.web().setMaintenance(600);
    EXPECT_EQ(600, ask("/status").getInt("timelist"));
    ask("/elsewhere");
    EXPECT_EQ(404, status);
}
