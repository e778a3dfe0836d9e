#pragma once

#include <gtest/gtest.h>

#include "Classes/net/MessageIds.h"
#include "server/LocalServers.h"
#include "server/Refusal.h"
#include "tests/support/WireClient.h"

/// Fixture with a local server and a plain socket client, which `SetUp` logs in. The server runs on its own thread; the clock stands still
/// until the test moves it.
class CityClient : public testing::Test {
protected:
    static constexpr long long startTime = 1704110400;

    void SetUp() override;
    void TearDown() override;

    template <class Request>
    std::int32_t send(const Request& request) {
        return client.send(game::messageIds::of(request.GetTypeName()), request);
    }
    template <class Reply>
    std::optional<Reply> receive(int milliseconds = 5000) {
        return client.receiveAs<Reply>(game::messageIds::of(Reply().GetTypeName()), milliseconds);
    }
    template <class Reply, class Request>
    Reply ask(const Request& request) {
        send(request);
        const auto reply = receive<Reply>();
        EXPECT_TRUE(reply) << request.ShortDebugString();
        return reply.value_or(Reply());
    }
    /// Sends the requests that complete a log-in. Only after them does the server send pushes.
    void getReady();

    server::PlayerState player() { return servers.game().player(server::LocalServers::uid); }
    int buildingOn(int plot);
    int levelOn(int plot) { return player().buildings[buildingOn(plot)].level(); }

    server::LocalServers servers;
    WireClient client;
};
