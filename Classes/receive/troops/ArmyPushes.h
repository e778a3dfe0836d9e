#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/rowsUnder.h"
#include "Classes/engine.h"

namespace game {

/// Updates the numbers of soldiers and traps.
class ArmyInfoPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Updates the numbers of wounded soldiers in the hospital.
class HospitalReceivePush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when the soldiers' upkeep has changed the amount of food.
class ArmyFoodPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a type of soldier has been unlocked.
class ArmyOpenPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when a type of trap has been unlocked.
class FortOpenPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent with a counter. Ignored.
class BattlePush {
public:
    static void handleResponse(Dictionary*) {}
};

/// Sent when the defenders of the wall have changed.
class DefencePush {
public:
    static void handleResponse(Dictionary* push);
};

}
