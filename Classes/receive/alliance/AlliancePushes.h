#pragma once

namespace engine {
class Dictionary;
}

// The alliance's events in dictionary form. Each enters itself for its named push; a null dictionary does nothing.

namespace game {

/// The player has been taken in.
struct AllianceJoinPush {
    static void handleResponse(engine::Dictionary* alliance);
};

/// The player has been sent away.
struct AllianceLeavelPush {
    static void handleResponse(engine::Dictionary* push);
};

/// The alliance is no more.
struct AllianceDismissPush {
    static void handleResponse(engine::Dictionary* push);
};

/// Another member leads now.
struct PushAllianceLeaderTrans {
    static void handleResponse(engine::Dictionary* alliance);
};

/// The player has another rank.
struct PushPlayerAllianceRank {
    static void handleResponse(engine::Dictionary* push);
};

/// A member asks for help.
struct AlliacnePushHelpNew {
    static void handleResponse(engine::Dictionary* help);
};

/// A member has helped the player or somebody else.
struct AlliacnePushHelpUpdate {
    static void handleResponse(engine::Dictionary* help);
};

/// A new line for the alliance's log.
struct AllianceEventPush {
    static void handleResponse(engine::Dictionary* push);
};

/// New affairs of the alliance wait in the city.
struct LeagueAffairsPush {
    static void handleResponse(engine::Dictionary* push);
};

/// The stock of the alliance's shop has changed.
struct AllianceShopPush {
    static void handleResponse(engine::Dictionary* push);
};

/// The alliance's points have changed.
struct AlliancePointPush {
    static void handleResponse(engine::Dictionary* push);
};

/// A march of a rally or a defence arrives earlier.
struct PushAllianceMarchSpd {
    static void handleResponse(Dictionary* march);
};

/// The alliance fights more wars, or fewer.
struct PushAllianceNum {
    static void handleResponse(Dictionary* push);
};

/// The alliance's record has changed.
struct PushAllianceUpdate {
    static void handleResponse(Dictionary* alliance);
};

/// A fight has ended; the list of results asks by itself.
struct PushAllianceFightBulletin {
    static void handleResponse(Dictionary*) {}
};

}
