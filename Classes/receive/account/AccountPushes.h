#pragma once

#include "Classes/engine.h"

namespace game {

/// Sent when the player's state is ready. Ignored, because the game requests the state anyway.
struct PushInit {
    static void handleResponse(Dictionary*) {}
};

/// Sent when the server has failed to load the player's state. Unused in the game.
struct PushInitError {
    static void handleResponse(Dictionary* push);
};

/// Sent when the account has logged in on another device. Unused in the game, see `NetworkExceptionReceive`.
struct PushUserOff {
    static void handleResponse(Dictionary* push);
};

/// Sent when a game master has ended the log-in. Unused in the game, see `NetworkExceptionReceive`.
struct PushUserGmOff {
    static void handleResponse(Dictionary* push);
};

/// Sent when the player has confirmed the e-mail address. Unused in the game.
struct EmailConfirmPush {
    static void handleResponse(Dictionary* push);
};

/// Sent when the player's uploaded picture has been reviewed. Unused in the game.
struct CustomPicPush {
    static void handleResponse(Dictionary* push);
};

/// Sent when the player's own data has changed. Unused in the game.
struct PlayerInfoPush {
    static void handleResponse(Dictionary* push);
};

}
