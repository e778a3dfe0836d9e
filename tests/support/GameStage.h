#pragma once

#include "tests/support/ServerStage.h"

/// Fixture that runs the game without its scenes, but with the display levels for dialogs and hints. `logIn` logs in as the sample player.
class GameStage : public ServerStage {
protected:
    GameStage();
    /// Logs out, so that no data of this player remains for the next test.
    ~GameStage() override;

    /// Connects and runs until `isInitFinish` is set, a few frames before the end of the log-in.
    bool logIn();
    /// Waits for the replies to all requests, also to those that the replies cause. Delayed replies may come later.
    void settle();
    /// Taps twice quickly; the reply to the first tap arrives before the second one.
    void doubleTap(engine::Point place);
    /// Returns the player's current state on the server.
    server::PlayerState player() const { return servers.game().player(server::LocalServers::uid); }
};
