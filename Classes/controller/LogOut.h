#pragma once

namespace game {

/// Asks the server to end the log-in; without a link, ends it at once.
void requestLogOut();

/// Leaves the scene, purges every controller and model of the player, and goes back to the loading scene.
void logOut();

}
