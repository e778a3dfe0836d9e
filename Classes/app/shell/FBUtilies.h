#pragma once

#include <string>

namespace game {

/// Tells the shell's social bridge what the player does, for analysis outside the game. Nobody waits for an answer.
class FBUtilies {
public:
    struct Purchase {
        int page = 0, itemId = 0, unitPrice = 0, count = 0, totalPrice = 0;
        std::string source;  // the buying screen
    };
    static void appEventPurchaseItem(const Purchase& purchase, int playerLevel, int cityLevel);
    /// `goldSteps`: the gold spent, in steps of 50.
    static void appEventSpeedUp(int cityLevel, int playerLevel, int kind, int goldSteps);
    /// A second team of builders was hired.
    static void appEventHireWorker(int cityLevel, int playerLevel);

    /// The social networks' own log-ins; the shell reports their results later. False when it has none.
    static bool callFaceBookLogin();
    static bool callGooglePlayLogin();

    /// The lord, as the publishing platform wants to know him: when he is new, and after each log-in.
    static void creatPlayer();
    static void upLoadPlayerRoleInfo();
};

}
