#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/rowsUnder.h"
#include "Classes/engine.h"

namespace game {

/// New counts of soldiers and traps.
class ArmyInfoPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Wounded have come into the hospital.
class HospitalReceivePush {
public:
    static void handleResponse(Dictionary* push);
};

/// The food that is left after the soldiers have eaten.
class ArmyFoodPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A kind of soldier is unlocked.
class ArmyOpenPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A kind of trap is unlocked.
class FortOpenPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A counter of battles, of which the client keeps nothing.
class BattlePush {
public:
    static void handleResponse(Dictionary*) {}
};

/// Who defends the wall now.
class DefencePush {
public:
    static void handleResponse(Dictionary* push);
};

}
