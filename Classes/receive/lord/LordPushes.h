#pragma once

#include "Classes/engine.h"

namespace game {

/// The levels and experience of generals have changed.
class GeneralPush {
public:
    static void handleResponse(Dictionary* push);
};

/// The attributes of soldiers and traps have changed.
class GeneralUpdateDataPush {
public:
    static void handleResponse(Dictionary* push);
};

/// A notification about the tavern. The client stores nothing of it.
class TavernPush {
public:
    static void handleResponse(Dictionary*) {}
};

/// An alliance research has made progress.
class PushAllianceScience {
public:
    static void handleResponse(Dictionary* push);
};

}
