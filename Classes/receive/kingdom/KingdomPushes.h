#pragma once

#include "Classes/engine.h"

namespace game {

// What the kingdom tells everybody. Most of it rolls over the screen for a minute.

/// The king has chosen another banner.
class PushKingdomBanner {
public:
    static void handleResponse(Dictionary* push);
};

/// A kingdom has a new king.
class PushKingdomKing {
public:
    static void handleResponse(Dictionary* push);
};

/// A kingdom has a new name.
class PushKingdomName {
public:
    static void handleResponse(Dictionary* push);
};

/// The king has chosen the resource that the land yields more of.
class PushKingdomRes {
public:
    static void handleResponse(Dictionary* push);
};

/// Somebody has taken the throne.
class PushKingdomThroneOwne {
public:
    static void handleResponse(Dictionary* push);
};

/// How much longer he must hold it.
class PushKingdomThroneOwnerCountdown {
public:
    static void handleResponse(Dictionary* push);
};

/// The palace has a new look.
class PushKingdomThronePic {
public:
    static void handleResponse(Dictionary* push);
};

/// The war for the throne is decided.
class PushKingdomWinner {
public:
    static void handleResponse(Dictionary* push);
};

/// A trebuchet shoots at the throne.
class WorldTrebuchetAttPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A player has been given a title.
class OfficerAddPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A player has lost his title.
class OfficerClearPush {
public:
    static void handleResponse(Dictionary* push);
};

}
