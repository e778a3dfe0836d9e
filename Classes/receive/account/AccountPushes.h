#pragma once

#include "Classes/engine.h"

namespace game {

/// Announces that the server will send the player's state. Ignored, because the state follows without a request.
struct PushInit {
    static void handleResponse(Dictionary*) {}
};

/// Notification that the server failed to load the player's state.
struct PushInitError {
    static void handleResponse(Dictionary* push);
};

/// The account has logged in on another device.
struct PushUserOff {
    static void handleResponse(Dictionary* push);
};

/// A game master has ended the log-in.
struct PushUserGmOff {
    static void handleResponse(Dictionary* push);
};

/// The player has confirmed his e-mail address.
struct EmailConfirmPush {
    static void handleResponse(Dictionary* push);
};

/// The uploaded picture of the player has been reviewed.
struct CustomPicPush {
    static void handleResponse(Dictionary* push);
};

/// Update of the player's own record.
struct PlayerInfoPush {
    static void handleResponse(Dictionary* push);
};

}
