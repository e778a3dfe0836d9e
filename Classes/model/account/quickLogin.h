#pragma once

// The account that the device logs in with. The shell and the account service use the same names.

namespace game {

/// Keys under which the device stores the data of the log-in.
namespace quickLogin {
constexpr const char *openId = "QuickLogin_OpenId", *userId = "QuickLogin_Userid", *channel = "QuickLogin_Channel";
constexpr const char *token = "QuickLogin_Tocken", *region = "QuickLogin_Region";
constexpr const char *serverId = "QuickLogin_ServerId", *serverPort = "QuickLogin_ServerPort";
/// `boundNetworks` has one bit for each social network that the account is bound to. The others are the id and the name of the player's
/// account in the network.
constexpr const char *boundNetworks = "QuickLogin_BingStatus", *accountId = "QuickLogin_AccountId", *accountName = "QuickLogin_AccountName";
}

/// The game that the player has chosen to switch to, either another account's or a new one, with its lord's name and level if they are
/// known. The choice takes effect when the player leaves the present game.
namespace chosenGame {
constexpr const char *openId = "AccountSwitch_OpenId", *lordName = "AccountSwitch_UserName", *lordLevel = "AccountSwitch_UserLevel";
}

/// A social network that a game account can be bound to: its bit in `boundNetworks`, and the keys under which the id and the name of the
/// network account are stored.
struct SocialNetwork {
    int bit;
    const char *idKey, *nameKey;
};
namespace networks {
constexpr SocialNetwork facebook{1, "facebookUserID", "FaceBook_Name"}, googlePlay{2, "googlePlayID", "googlePlayName"};
}

/// Ids of the channels through which the game is published or an account is bound. For the channel `signedOne`, requests to the account
/// service carry a signature.
namespace channels {
constexpr const char *facebook = "21101", *googlePlay = "21102", *signedOne = "21201";
}

}
