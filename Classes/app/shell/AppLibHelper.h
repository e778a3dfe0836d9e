#pragma once

#include <string>
#include <vector>

namespace game {

/// Reports the player's progress and payments to the analytics services of the Android shell. Also provides the legal texts.
class AppLibHelper {
public:
    static void sendPayLog(const std::string& amount, const std::string& itemId);
    static void sendAdjustTrack(const std::string& event);
    /// Reports a score to the leaderboard of the app store. Only Google Play has one.
    static void updatePlatformScore(int score);

    static void fbEventCompletedRegistration();
    static void fbEventCompletedTutorial();
    static void fbEventAchievedLevel(int level);
    static void fbEventPurchase(const std::string& first, const std::string& second);
    /// Reports the castle's level if it is new.
    static void fbEventMainBuildingLevel(int level);

    /// Returns the lines of a legal text: of the terms of service if `kind` is 1, otherwise of the privacy policy.
    static std::vector<std::string> getServiceTerms(int kind);
};

}
