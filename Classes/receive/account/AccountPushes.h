#pragma once

#include "Classes/engine.h"

namespace game {

/// The state is on its way; it comes by itself.
struct PushInit {
    static void handleResponse(Dictionary*) {}
};

/// The server could not put the player's state together.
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

/// An uploaded picture has been looked at.
struct CustomPicPush {
    static void handleResponse(Dictionary* push);
};

/// News of the player's own record.
struct PlayerInfoPush {
    static void handleResponse(Dictionary* push);
};

}
