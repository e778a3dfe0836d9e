#pragma once

namespace game {

/// Asks the server to end the session and logs out, also if the server does not answer; without a connection, logs out at once.
void requestLogOut();

/// Leaves the scene, deletes the player's data, and returns to the loading scene. This happens at the end of the frame, so that the caller
/// can finish its work.
void logOut();

/// Registers a function that deletes a controller's data of the player at log-out. Define one in the controller's file:
///
///     static PurgeAtLogOut s_purge(&QueueController::purgeData);
///
/// The global model still exists while these functions run.
struct PurgeAtLogOut {
    explicit PurgeAtLogOut(void (*purge)());
};

}
