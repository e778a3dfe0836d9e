#pragma once

#include <string>
#include <vector>

namespace game {

/// Reports the player's milestones and payments to the shell's trackers, and provides the legal texts.
class AppLibHelper {
public:
    static void sendPayLog(const std::string& amount, const std::string& itemId);
    static void sendAdjustTrack(const std::string& event);
    /// Reports a score to the leaderboard, which only Google Play has.
    static void updatePlatformScore(int score);

    static void fbEventCompletedRegistration();
    static void fbEventCompletedTutorial();
    static void fbEventAchievedLevel(int level);
    static void fbEventPurchase(const std::string& first, const std::string& second);
    /// Reports each level of the main building once.
    static void fbEventMainBuildingLevel(int level);

    /// Returns the lines of the terms of service (`kind` 1) or of the privacy policy (any other).
    static std::vector<std::string> getServiceTerms(int kind);
};

}
