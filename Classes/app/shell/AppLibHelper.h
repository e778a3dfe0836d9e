#pragma once

#include <string>
#include <vector>

namespace game {

/// Reports milestones and payments of the player to the shell's trackers, and has the legal texts.
class AppLibHelper {
public:
    static void sendPayLog(const std::string& amount, const std::string& itemId);
    static void sendAdjustTrack(const std::string& event);
    /// For the leaderboard of the one channel that has one.
    static void updatePlatformScore(int score);

    static void fbEventCompletedRegistration();
    static void fbEventCompletedTutorial();
    static void fbEventAchievedLevel(int level);
    static void fbEventPurchase(const std::string& first, const std::string& second);
    /// Reports each level of the main building once.
    static void fbEventMainBuildingLevel(int level);

    /// Line by line: kind 1 the terms of service, any other the privacy policy.
    static std::vector<std::string> getServiceTerms(int kind);
};

}
