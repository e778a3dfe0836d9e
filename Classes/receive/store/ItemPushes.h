#pragma once

#include "Classes/engine.h"

namespace game {

/// The player has got items.
class ItemAddPush {
public:
    static void handleResponse(Dictionary* push);
};

/// The player has lost items.
class ItemDelPush {
public:
    static void handleResponse(Dictionary* push);
};

/// The travelling merchant has come.
class MerchantePush {
public:
    static void handleResponse(Dictionary* push);
};

}
