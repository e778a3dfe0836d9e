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

/// News of achievements that the game has no use for.
struct AchievementPush {
    static void handleResponse(Dictionary*) {}
};

/// Daily tasks have come further.
struct DailyActivePush {
    static void handleResponse(Dictionary* push);
};

/// New affairs have come.
struct AffairsPush {
    static void handleResponse(Dictionary* push);
};

}
