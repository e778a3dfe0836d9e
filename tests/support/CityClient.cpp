/*
 * Logs a plain socket client in to a local server, with the clock frozen from before the servers
 * start until after they stop.
 */
#include "CityClient.h"

#include "DceInit.pb.h"
#include "DcePlayerModify.pb.h"
#include "DseAuthState.pb.h"
#include "DseInit.pb.h"
#include "DsePlayerModify.pb.h"
#include "engine/run/Clock.h"

void CityClient::SetUp() {
    engine::clock::freeze(startTime * 1000);
    ASSERT_TRUE(servers.start());
    ASSERT_TRUE(client.connect(servers.game().port()));
    client.sendLogin(server::LocalServers::uid, servers.token());
    ASSERT_TRUE(receive<DseAuthState>());
}

void CityClient::TearDown() {
    servers.stop();
    engine::clock::unfreeze();
}

void CityClient::getReady() {
    ask<DseInit>(DceInit());
    DcePlayerModify states;
    states.set_type(41);
    ask<DsePlayerModify>(states);
}

// Returns 0 for an empty plot. `levelOn` then reads a blank entry, added only to its own copy of
// the player.
int CityClient::buildingOn(int plot) {
    for (const auto& [id, each] : player().buildings) {
        if (each.pos() == plot) return id;
    }
    return 0;
}
