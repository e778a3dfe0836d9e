#pragma once

namespace game {

/// Asks the server to end the log-in; without a link, ends it at once. It ends also when the server does not answer.
void requestLogOut();

/// Leaves the scene, purges every controller and model of the player, and goes back to the loading scene. This happens at
/// the frame's end, so that whoever asks may still finish its work.
void logOut();

/// Enters, in the file of a controller that holds something of the player, what makes it forget:
///
///     static PurgeAtLogOut s_purge(&QueueController::purgeData);
///
/// The global model is there until all of these have run.
struct PurgeAtLogOut {
    explicit PurgeAtLogOut(void (*purge)());
};

}
