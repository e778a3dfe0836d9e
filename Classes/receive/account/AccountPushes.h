#pragma once

#include "Classes/engine.h"

namespace game {

/// Sent when the player's state is ready. Ignored, because the game requests the state anyway.
struct PushInit {
    static void handleResponse(Dictionary*) {}
};

/// Sent when the server has failed to load the player's state.
struct PushInitError {
    static void handleResponse(Dictionary* push);
};

/// Sent when the account has logged in on another device, which ends this log-in.
struct PushUserOff {
    static void handleResponse(Dictionary* push);
};

/// Sent when a game master has ended the log-in.
struct PushUserGmOff {
    static void handleResponse(Dictionary* push);
};

/// Sent when the player has confirmed the e-mail address.
struct EmailConfirmPush {
    static void handleResponse(Dictionary* push);
};

/// Sent when the player's uploaded picture has been reviewed.
struct CustomPicPush {
    static void handleResponse(Dictionary* push);
};

/// Sent when the player's own data has changed.
struct PlayerInfoPush {
    static void handleResponse(Dictionary* push);
};

}
