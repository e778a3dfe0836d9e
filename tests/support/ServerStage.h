#pragma once

#include "server/LocalServers.h"
#include "tests/support/Stage.h"

/// A stage with the local servers at its side. They work between the frames only: what the game has sent is handled, and
/// what was answered has arrived, before the next frame begins.
class ServerStage : public engine::Stage {
protected:
    ServerStage() { startServers({}); }
    /// Anew with these options.
    void startServers(server::LocalServers::Options options);
    bool areOthersDone() override;

    mutable server::LocalServers servers;

private:
    bool isWireQuiet();

    /// That of the game's latest connection.
    int m_port = 0;
};
