#pragma once

#include "server/LocalServers.h"
#include "tests/support/Stage.h"

/// Fixture with the local servers. Between frames, they handle what the game has sent, and the game receives their replies.
class ServerStage : public engine::Stage {
protected:
    ServerStage() { startServers({}); }
    /// Stops the servers and starts new ones with these options.
    void startServers(server::LocalServers::Options options);
    bool areOthersDone() override;

    mutable server::LocalServers servers;

private:
    bool isWireQuiet();

    /// The client's own port in the connection that was last checked; 0 if there was none.
    int m_port = 0;
};
