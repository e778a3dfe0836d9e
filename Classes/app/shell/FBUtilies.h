#pragma once

#include <string>

namespace engine {
class Array;
}

namespace game {

/// The way to the shell's social network and account platform. Results come later, as notifications; a shell without the
/// method does nothing, and answers no.
class FBUtilies {
public:
    using Text = const std::string&;

    // The social network's log-in
    static bool fbLogin();
    /// Also forgets the stored lists of friends.
    static void fbLogout();
    static bool fbIsLogin();
    static bool fbHasGranted(Text permission);
    static void requestForMeInfo();

    // Accounts. While the player is away in the platform's screens, a lost link comes back by itself.
    static bool quikLogin(Text first, Text second, Text third, Text fourth);
    static bool fbBind(Text = "");
    static bool gameCenterBind(Text = "");
    static bool unBinding(Text = "", Text = "", Text = "", Text = "");
    static void gameCenterUnbind(Text = "", Text = "") {}
    static void creatNewGame(Text first, Text second, Text third);
    /// 1 is the social network's account, any other the store's.
    static void switchToNewGame(int type);
    /// False when the shell has no such log-in.
    static bool callFaceBookLogin();
    static bool callGooglePlayLogin();
    /// 0 and 1 are the platform's two kinds of account.
    static void doYingYongBaoLogin(int type);
    static void doYingYongBaoExit();
    static void showFuQuang();

    // The lord, as the publishing platform wants to know him: when he is new, at a new level, and after each log-in
    static void creatPlayer();
    static void upgradePlayerLevel();
    static void upLoadPlayerRoleInfo();

    // Friends
    /// Those who play: "MFBFriendsList".
    static void getFBFriendList();
    /// Those who can be invited: "MFBInviteFriends".
    static void inviteFriends();
    /// Those who sent a request: "FB_app_request_FriendsList".
    static void getAppRequestList();
    static void appInvite(Text link);
    /// Sends a request to the friends with these ids: "MFBRequestResult".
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

    // What the player does, for analysis outside the game
    static void appEventPurchaseItem(int page, int playerLevel, int cityLevel, int itemId, Text itemName, int unitPrice, int count,
                                     int totalPrice, Text screen);
    /// `goldSteps`: the gold spent, in steps of 50.
    static void appEventSpeedUp(int cityLevel, int playerLevel, int kind, int goldSteps);
    /// A second team of builders was hired.
    static void appEventHireWorker(int cityLevel, int playerLevel);
    static void appEventGiftPackage(Text screen, Text packName, int packId, int cityLevel, int playerLevel);
    static void appEventShareLog(Text serverId, int playerLevel, int cityLevel, Text textId);
    static void appEventLevelUp(int level);
    static void appEventFBEntrance(Text entrance);
    static void appEventAllianceHonorExchange(Text itemName, int itemId, int cityLevel, int playerLevel, int rank);
    static void appEventAllianceScoreUsage(Text itemName, int itemId, int rank);
};

}
