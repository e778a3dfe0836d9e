#pragma once

#include "tests/support/ServerStage.h"

/// The game without its scenes, but with the levels for dialogs and hints, and with the local servers at its side: the real client logs in
/// as the sample player.
class GameStage : public ServerStage {
protected:
    GameStage();
    /// Logs out, so that the next test finds nothing of this player.
    ~GameStage() override;

    /// Connects and runs until the player's state is applied.
    bool logIn();
    /// Until the server has answered everything, also what its answers led to.
    void settle();
    /// The second time when the answer to the first has come.
    void doubleTap(engine::Point place);
    /// As the server knows the player now.
    server::PlayerState player() const { return servers.game().player(server::LocalServers::uid); }
};
