/*
 * Tests the log-in with a plain wire client, which names message numbers itself. A client connects
 * to the port reported by the started servers, sends its log-in first and reads DseAuthState,
 * before it asks for the version and the player's state. A refused client also gets this answer,
 * and then loses its connection.
 */
#include "DceInit.pb.h"
#include "DceVersion.pb.h"
#include "DseAuthState.pb.h"
#include "DseInit.pb.h"
#include "DseVersion.pb.h"
#include "server/LocalServers.h"
#include "tests/support/WireClient.h"

TEST(LogInExchange, LogInReturnsTheState) {
    server::LocalServers servers;
    ASSERT_TRUE(servers.start());
    WireClient client;
    ASSERT_TRUE(client.connect(servers.game().port()));
    client.sendLogin(server::LocalServers::uid, servers.token());
    ASSERT_TRUE(client.receiveAs<DseAuthState>(515)->pass());
    client.send(1046, DceVersion());
    EXPECT_EQ(0, client.receiveAs<DseVersion>(543)->updatetype());
    // send returns the request's index. The raw frame is read here because the reply must repeat
    // that index, which the parsed message does not show.
    const int index = client.send(1033, DceInit());
    const auto frame = client.receive();
    ASSERT_TRUE(frame);
    EXPECT_EQ(index, frame->index);
    DseInit init;
    ASSERT_TRUE(init.ParseFromString(frame->payload));
    EXPECT_EQ(server::LocalServers::uid, init.userid());
    EXPECT_GE(init.money_size(), 1);
}

TEST(LogInExchange, UnknownPlayersAndTokensAreRefused) {
    server::LocalServers servers;
    ASSERT_TRUE(servers.start());
    // An unknown player with the right token, the known player with a wrong one, and a log-in with
    // both left empty.
    const std::pair<std::string, std::string> lines[] = {{"999", servers.token()}, {server::LocalServers::uid, "0"}, {"", ""}};
    for (const auto& [uid, token] : lines) {
        WireClient client;
        ASSERT_TRUE(client.connect(servers.game().port()));
        client.sendLogin(uid, token);
        EXPECT_FALSE(client.receiveAs<DseAuthState>(515)->pass()) << uid;
        EXPECT_TRUE(client.isClosed());
    }
}

TEST(LogInExchange, ServerWorksOnlyWhenStepped) {
    server::LocalServers servers;
    server::LocalServers::Options options;
    options.stepped = true;
    ASSERT_TRUE(servers.start(options));
    WireClient client;
    ASSERT_TRUE(client.connect(servers.game().port()));
    client.sendLogin(server::LocalServers::uid, servers.token());
    // In stepped mode nothing is handled between calls of step(), so waiting alone brings no
    // answer.
    EXPECT_FALSE(client.receive(30));
    // The first step accepts the client, the second one reads and answers its log-in.
    servers.step();
    servers.step();
    EXPECT_TRUE(client.receiveAs<DseAuthState>(515)->pass());
}
