#pragma once

#include "Classes/engine.h"

namespace game {

/// Sent when the player has got items.
class ItemAddPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when the player has lost items.
class ItemDelPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when the travelling merchant has come to the city.
class MerchantePush {
public:
    static void handleResponse(Dictionary* push);
};

}
