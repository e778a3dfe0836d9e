#pragma once

#include "Classes/engine.h"

namespace game {

/// New levels and experience of generals.
class GeneralPush {
public:
    static void handleResponse(Dictionary* push);
};

/// New values of soldiers and traps.
class GeneralUpdateDataPush {
public:
    static void handleResponse(Dictionary* push);
};

/// News of the tavern, which changes nothing that the game keeps.
class TavernPush {
public:
    static void handleResponse(Dictionary*) {}
};

/// An alliance's research has moved on.
class PushAllianceScience {
public:
    static void handleResponse(Dictionary* push);
};

}
