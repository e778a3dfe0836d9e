#pragma once

#include "Classes/engine.h"

namespace game {

/// Sent when the level or experience of generals has changed.
class GeneralPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Sent when the attributes of soldiers or traps have changed.
class GeneralUpdateDataPush {
public:
    static void handleResponse(Dictionary* push);
};

/// Notification about the tavern. Ignored.
class TavernPush {
public:
    static void handleResponse(Dictionary*) {}
};

/// Sent when a research of the alliance has made progress.
class PushAllianceScience {
public:
    static void handleResponse(Dictionary* push);
};

}
