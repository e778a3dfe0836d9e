#pragma once

#include <string>

namespace engine {
class Array;
}

namespace game {

/// Calls the social network and the account platform through the Android shell. Later results arrive in NativeSocial.cpp. If the shell
/// lacks a method, functions that return a `bool` return false.
class FBUtilies {
public:
    using Text = const std::string&;

    // Functions for the log-in to the social network
    static bool fbLogin();
    /// Logs out of the social network, and deletes the stored results of `getFBFriendList` and `inviteFriends`.
    static void fbLogout();
    static bool fbIsLogin();
    static bool fbHasGranted(Text permission);
    static void requestForMeInfo();

    // Functions for accounts. Most of them open a screen of the platform. If the connection to the game server is lost meanwhile, the game
    // reconnects without asking the player
    static bool quikLogin(Text first, Text second, Text third, Text fourth);
    static bool fbBind(Text = "");
    static bool gameCenterBind(Text = "");
    static bool unBinding(Text = "", Text = "", Text = "", Text = "");
    static void gameCenterUnbind(Text = "", Text = "") {}
    static void creatNewGame(Text first, Text second, Text third);
    /// Switches to the game of another account. Unused in the game.
    static void switchToNewGame(int type);
    /// These two functions open the log-in of Facebook or Google Play. They return false if the shell lacks it.
    static bool callFaceBookLogin();
    static bool callGooglePlayLogin();
    /// Logs in to the publishing platform YingYongBao. `type` is 0 for a QQ account, 1 for a WeChat account.
    static void doYingYongBaoLogin(int type);
    static void doYingYongBaoExit();
    static void showFuQuang();

    // Functions that report the player's lord to the publishing platform: `creatPlayer` a new lord, `upgradePlayerLevel` a new level,
    // `upLoadPlayerRoleInfo` the lord's state after the start of the game
    static void creatPlayer();
    static void upgradePlayerLevel();
    static void upLoadPlayerRoleInfo();

    // Functions for the player's friends in the social network. Lists and results are stored in the settings, then a notification is posted
    /// Requests the friends who play the game. Unused in the game.
    static void getFBFriendList();
    /// Requests the friends who can be invited. "MFBInviteFriends" is posted when "inviteFriends" has the list.
    static void inviteFriends();
    /// Requests the friends who have sent the player a request. "FB_app_request_FriendsList" is posted when "appRequestFriends" has the
    /// list.
    static void getAppRequestList();
    static void appInvite(Text link);
    /// Sends a request to the friends with these ids. "MFBRequestResult" is posted when "FB_RequestResult" has the result.
    static void postFBSelectedFriendList(const engine::Array* ids, Text message, Text type);

    // Functions that share something in the social network or by other services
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

    // Functions that report events to the analytics service
    static void appEventPurchaseItem(int page, int playerLevel, int cityLevel, int itemId, Text itemName, int unitPrice, int count,
                                     int totalPrice, Text screen);
    /// Reports that the player has paid gold to speed up a job. `goldSteps` is the amount of gold divided by 50, rounded up, at most 10.
    static void appEventSpeedUp(int cityLevel, int playerLevel, int kind, int goldSteps);
    /// Reports that the player has hired a team of builders.
    static void appEventHireWorker(int cityLevel, int playerLevel);
    static void appEventGiftPackage(Text screen, Text packName, int packId, int cityLevel, int playerLevel);
    static void appEventShareLog(Text serverId, int playerLevel, int cityLevel, Text textId);
    static void appEventLevelUp(int level);
    static void appEventFBEntrance(Text entrance);
    static void appEventAllianceHonorExchange(Text itemName, int itemId, int cityLevel, int playerLevel, int rank);
    static void appEventAllianceScoreUsage(Text itemName, int itemId, int rank);
};

}
