#pragma once

namespace engine {
class Dictionary;
}

// Handlers of the alliance's named pushes. Each one registers itself, and ignores a null dictionary.

namespace game {

/// Sent when the player has been accepted into an alliance.
struct AllianceJoinPush {
    static void handleResponse(engine::Dictionary* alliance);
};

/// Sent when the player has been expelled.
struct AllianceLeavelPush {
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the alliance has been dissolved.
struct AllianceDismissPush {
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the alliance has a new leader.
struct PushAllianceLeaderTrans {
    static void handleResponse(engine::Dictionary* alliance);
};

/// Sent when the player's rank has changed.
struct PushPlayerAllianceRank {
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when a member, or the player, asks for help.
struct AlliacnePushHelpNew {
    static void handleResponse(engine::Dictionary* help);
};

/// Sent when a member has helped the player or another member.
struct AlliacnePushHelpUpdate {
    static void handleResponse(engine::Dictionary* help);
};

/// Sent when the alliance's log has a new entry.
struct AllianceEventPush {
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the city has new alliance affairs (see `AffairsController`).
struct LeagueAffairsPush {
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the stock of the alliance's shop has changed.
struct AllianceShopPush {
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when the alliance's points have changed.
struct AlliancePointPush {
    static void handleResponse(engine::Dictionary* push);
};

/// Sent when a march of a rally or a reinforcement will arrive earlier.
struct PushAllianceMarchSpd {
    static void handleResponse(Dictionary* march);
};

/// Sent when the alliance's wars have changed, with their number.
struct PushAllianceNum {
    static void handleResponse(Dictionary* push);
};

/// Sent when the alliance's data has changed, for example its name.
struct PushAllianceUpdate {
    static void handleResponse(Dictionary* alliance);
};

/// Sent when a fight has ended. Ignored, because the list of results loads its data itself.
struct PushAllianceFightBulletin {
    static void handleResponse(Dictionary*) {}
};

}
