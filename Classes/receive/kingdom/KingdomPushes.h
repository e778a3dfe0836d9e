#pragma once

#include "Classes/engine.h"

namespace game {

// Handlers of notifications about the kingdom, which every player receives. Most of them show an announcement.

/// Sent when the king has chosen another banner.
class PushKingdomBanner {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a kingdom has a new king.
class PushKingdomKing {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a kingdom has a new name.
class PushKingdomName {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when the king has chosen the resource whose production increases.
class PushKingdomRes {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a player or an alliance has taken the throne.
class PushKingdomThroneOwne {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent with the time for which the owner must still hold the throne to win.
class PushKingdomThroneOwnerCountdown {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when the palace has a new appearance.
class PushKingdomThronePic {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when the war for the throne has been decided.
class PushKingdomWinner {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a trebuchet fires at the throne.
class WorldTrebuchetAttPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a player has received an office.
class OfficerAddPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a player has lost an office.
class OfficerClearPush {
public:
    static void handleResponse(Dictionary* push);
};

}
