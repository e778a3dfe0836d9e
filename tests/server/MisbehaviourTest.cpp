/*
 * Lets the server misbehave on demand and sends it invalid bytes in turn. A test sets a fault on
 * servers.game(), sends the request concerned and looks at what reaches the client. Delays follow
 * the engine's clock, which the tests move by hand, while the short waits passed to receive only
 * show that nothing has come yet. Request counts and player() tell what the server has done when
 * no reply can.
 */
#include <chrono>
#include <thread>

#include "DceBaseModify.pb.h"
#include "DceHeartbeat.pb.h"
#include "DceRegionLst.pb.h"
#include "DseBaseModify.pb.h"
#include "DseExceptionPush.pb.h"
#include "DseHeartbeat.pb.h"
#include "DseInit.pb.h"
#include "DseRegionLst.pb.h"
#include "engine/run/Clock.h"
#include "tests/support/CityClient.h"

using namespace server;

using Misbehaviour = CityClient;

TEST_F(Misbehaviour, RepliesCanBeRefusedLateBrokenOrLost) {
    DceBaseModify list;
    list.set_type(81);
    // Only the next matching request is refused, with code 7; the one after it succeeds.
    servers.game().refuseNext("DceBaseModify", 7, 81);
    EXPECT_EQ(7, ask<DseBaseModify>(list).ret());
    EXPECT_EQ(0, ask<DseBaseModify>(list).ret());

    servers.game().answerLate("DceBaseModify", 2);
    send(list);
    // Without keepOrder, a later request overtakes the delayed reply. That reply is due after 2
    // seconds, so it is still missing after 1.5 and there after another 0.5.
    EXPECT_TRUE(ask<DseRegionLst>(DceRegionLst()).region_size());
    engine::clock::advance(1.5);
    EXPECT_FALSE(receive<DseBaseModify>(30));
    engine::clock::advance(0.5);
    EXPECT_TRUE(receive<DseBaseModify>());
    servers.game().keepOrder();
    servers.game().answerLate("DceBaseModify", 2);
    // Read before sending, so that the loop below can see the second request being counted.
    // Requests on one connection are handled in order, so by then the delay of the first has begun
    // too.
    const int before = servers.game().requestCount("DceRegionLst");
    send(list);
    send(DceRegionLst());
    // The delay begins when the server handles the request, which may take a while on a busy machine: leave the clock alone until then.
    while (servers.game().requestCount("DceRegionLst") == before) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    EXPECT_FALSE(receive<DseRegionLst>(30)) << "replies keep their order on a slow connection";
    engine::clock::advance(2);
    EXPECT_TRUE(receive<DseBaseModify>());
    EXPECT_TRUE(receive<DseRegionLst>());

    servers.game().breakNext("DceRegionLst");
    send(DceRegionLst());
    // Read as a raw frame: the frame itself arrives whole, and only its payload cannot be parsed.
    const auto frame = client.receive();
    ASSERT_TRUE(frame);
    EXPECT_FALSE(DseRegionLst().ParseFromString(frame->payload));

    // Lose the connection before the reply: the server must still carry out the request.
    DceBaseModify upgrade;
    upgrade.set_type(14);
    upgrade.set_bldid(buildingOn(102));
    upgrade.set_queueid(20000);
    servers.game().closeInsteadOfAnswering("DceBaseModify", 14);
    send(upgrade);
    EXPECT_TRUE(client.isClosed());
    EXPECT_EQ(413000, player().queues[20000].itemid());
    EXPECT_EQ(1, servers.game().requestCount("DceBaseModify", 14));
}

TEST_F(Misbehaviour, FramesCanArriveInPiecesOrTogether) {
    servers.game().sendInPieces(3);
    EXPECT_EQ(20, [&] {
        DceBaseModify list;
        list.set_type(81);
        return ask<DseBaseModify>(list).bldlist_size();
    }());
    // Zero turns the splitting off again, so that the next check deals with joined frames alone.
    servers.game().sendInPieces(0);
    servers.game().joinFrames(2);
    send(DceHeartbeat());
    // The first reply is held back until a second one can travel with it.
    EXPECT_FALSE(receive<DseHeartbeat>(30));
    send(DceRegionLst());
    EXPECT_TRUE(receive<DseHeartbeat>());
    EXPECT_TRUE(receive<DseRegionLst>());
}

TEST_F(Misbehaviour, PushesReachReadyClientsOnly) {
    DseExceptionPush push;
    push.set_type(1);
    servers.game().push(push);
    EXPECT_FALSE(receive<DseExceptionPush>(30));
    getReady();
    servers.game().push(push);
    EXPECT_TRUE(receive<DseExceptionPush>());
    servers.game().closeConnections();
    EXPECT_TRUE(client.isClosed());
}

TEST_F(Misbehaviour, InvalidFramesCloseTheConnection) {
    // The lengths are given because the bytes contain zeros, at which a plain literal would end.
    // In the second payload, 08 announces a number for field 1, and ff promises another byte that
    // never comes.
    const std::string frames[] = {
        std::string("\0\5\4\x02\0\0\0\0", 8),                 // a frame shorter than its header
        std::string("\0\x08\4\x02\0\0\0\0\x08", 9) + '\xff',  // a payload that cannot be parsed
    };
    for (const std::string& bytes : frames) {
        WireClient wrong;
        ASSERT_TRUE(wrong.connect(servers.game().port()));
        wrong.sendLogin(LocalServers::uid, servers.token());
        wrong.sendBytes(bytes);
        EXPECT_TRUE(wrong.isClosed());
    }
    WireClient noise;
    ASSERT_TRUE(noise.connect(servers.game().port()));
    // Three MiB of ff bytes, sent without any log-in.
    noise.sendBytes(std::string(3 << 20, '\xff'));
    EXPECT_TRUE(noise.isClosed());
    // The fixture's own connection must survive what the other clients have done.
    EXPECT_TRUE(ask<DseRegionLst>(DceRegionLst()).region_size());
}
