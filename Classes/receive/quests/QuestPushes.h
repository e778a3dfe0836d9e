#pragma once

#include "Classes/engine.h"

namespace game {

/// Quests have changed.
struct QuestDataPush {
    static void handleResponse(Dictionary* push);
};

/// Achievements have been completed.
struct AchieveCompletePush {
    static void handleResponse(Dictionary* push);
};

/// An update of the achievements. The game ignores this push.
struct AchievementPush {
    static void handleResponse(Dictionary*) {}
};

/// Progress of daily tasks.
struct DailyActivePush {
    static void handleResponse(Dictionary* push);
};

/// New affairs have come.
struct AffairsPush {
    static void handleResponse(Dictionary* push);
};

}
