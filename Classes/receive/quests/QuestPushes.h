#pragma once

#include "Classes/engine.h"

namespace game {

/// Sent when quests have changed.
struct QuestDataPush {
    static void handleResponse(Dictionary* push);
};

/// Sent when achievements have been completed.
struct AchieveCompletePush {
    static void handleResponse(Dictionary* push);
};

/// Sent when achievements have changed. Ignored.
struct AchievementPush {
    static void handleResponse(Dictionary*) {}
};

/// Sent when daily tasks have made progress.
struct DailyActivePush {
    static void handleResponse(Dictionary* push);
};

/// Sent when the city has new affairs (see `AffairInfo`).
struct AffairsPush {
    static void handleResponse(Dictionary* push);
};

}
