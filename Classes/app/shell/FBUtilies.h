#pragma once

#include <string>

namespace engine {
class Array;
}

namespace game {

/// Calls the shell's social network and account platform. Results arrive later, as notifications. If the shell lacks a method, the call
/// does nothing and returns false.
class FBUtilies {
public:
    using Text = const std::string&;

    // The social network's log-in
    static bool fbLogin();
    /// Logs out, and deletes the stored lists of friends.
    static void fbLogout();
    static bool fbIsLogin();
    static bool fbHasGranted(Text permission);
    static void requestForMeInfo();

    // Accounts. If the connection is lost while the player is in the platform's screens, the game reconnects without asking.
    static bool quikLogin(Text first, Text second, Text third, Text fourth);
    static bool fbBind(Text = "");
    static bool gameCenterBind(Text = "");
    static bool unBinding(Text = "", Text = "", Text = "", Text = "");
    static void gameCenterUnbind(Text = "", Text = "") {}
    static void creatNewGame(Text first, Text second, Text third);
    /// `type` is 1 for the social network's account, any other number for the store's.
    static void switchToNewGame(int type);
    /// `callFaceBookLogin` and `callGooglePlayLogin` return false if the shell lacks that log-in.
    static bool callFaceBookLogin();
    static bool callGooglePlayLogin();
    /// Logs in to the publishing platform YingYongBao. `type` is 0 for a QQ account, 1 for a WeChat account.
    static void doYingYongBaoLogin(int type);
    static void doYingYongBaoExit();
    static void showFuQuang();

    // Reports about the lord to the publishing platform: for a new lord, at a new level, and after each log-in
    static void creatPlayer();
    static void upgradePlayerLevel();
    static void upLoadPlayerRoleInfo();

    // Friends
    /// Requests the friends who play the game; posts "MFBFriendsList".
    static void getFBFriendList();
    /// Requests the friends who can be invited; posts "MFBInviteFriends".
    static void inviteFriends();
    /// Requests the friends who have sent a request; posts "FB_app_request_FriendsList".
    static void getAppRequestList();
    static void appInvite(Text link);
    /// Sends a request to the friends with these ids; posts "MFBRequestResult".
    static void postFBSelectedFriendList(const engine::Array* ids, Text message, Text type);

    // Sharing
    static void fbPublishFeedDialog(Text name, Text caption, Text description, Text link, Text picture, int type = 0, Text ref = "");
    static void fbPostAction(Text action, Text objectType, Text object);
    static void fbPostMethod(Text method, Text objectType, Text object, Text first, Text second, Text ref);
    static void fbLike();
    static void removeLike();
    static void fbShowFansWall();
    static void checkIsGameFans_FB();
    static void postFeed_FB(Text text);
    static void postFeed_sina(Text text);
    static void postFeed_email(Text subject, Text text);
    static void postFeed_market();
    static std::string getFacebookRewardKey() { return "FacebookLoginReward"; }

    // Events for analytics
    static void appEventPurchaseItem(int page, int playerLevel, int cityLevel, int itemId, Text itemName, int unitPrice, int count,
                                     int totalPrice, Text screen);
    /// `goldSteps` is the gold spent, in steps of 50.
    static void appEventSpeedUp(int cityLevel, int playerLevel, int kind, int goldSteps);
    /// Reports that a second team of builders was hired.
    static void appEventHireWorker(int cityLevel, int playerLevel);
    static void appEventGiftPackage(Text screen, Text packName, int packId, int cityLevel, int playerLevel);
    static void appEventShareLog(Text serverId, int playerLevel, int cityLevel, Text textId);
    static void appEventLevelUp(int level);
    static void appEventFBEntrance(Text entrance);
    static void appEventAllianceHonorExchange(Text itemName, int itemId, int cityLevel, int playerLevel, int rank);
    static void appEventAllianceScoreUsage(Text itemName, int itemId, int rank);
};

}
