#pragma once

#include "server/LocalServers.h"
#include "tests/support/Stage.h"

/// The game without its scenes, but with the levels for dialogs and hints, and with the local servers at its side: the real client logs in
/// as the sample player.
class GameStage : public engine::Stage {
protected:
    GameStage();
    /// Logs out, so that the next test finds nothing of this player.
    ~GameStage() override;

    /// Connects and runs until the player's state is applied.
    bool logIn();
    /// Runs frames, and lets the network work between them, until the condition holds.
    bool eventually(const std::function<bool()>& condition);
    /// Until the server has answered everything, also what its answers led to.
    void settle();
    /// As the server knows the player now.
    server::PlayerState player() const { return servers.game().player(server::LocalServers::uid); }

    mutable server::LocalServers servers;
};
