#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/rowsUnder.h"
#include "Classes/engine.h"

namespace game {

/// The numbers of soldiers and traps have changed.
class ArmyInfoPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Wounded soldiers have arrived in the hospital.
class HospitalReceivePush {
public:
    static void handleResponse(Dictionary* push);
};

/// The soldiers' upkeep has changed the amount of food.
class ArmyFoodPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A type of soldier has been unlocked.
class ArmyOpenPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A type of trap has been unlocked.
class FortOpenPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A counter of battles, which the client does not use.
class BattlePush {
public:
    static void handleResponse(Dictionary*) {}
};

/// The defenders of the wall have changed.
class DefencePush {
public:
    static void handleResponse(Dictionary* push);
};

}
