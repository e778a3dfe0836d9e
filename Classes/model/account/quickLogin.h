#pragma once

// Storage keys and ids for the account that the device logs in with. The shell and the account service use the same ones.

namespace game {

/// Keys under which the device stores the data of the log-in.
namespace quickLogin {
constexpr const char *openId = "QuickLogin_OpenId", *userId = "QuickLogin_Userid", *channel = "QuickLogin_Channel";
constexpr const char *token = "QuickLogin_Tocken", *region = "QuickLogin_Region";
constexpr const char *serverId = "QuickLogin_ServerId", *serverPort = "QuickLogin_ServerPort";
/// `boundNetworks` has one bit for each social network that the account is bound to. The others are the id and the name of the network
/// account that was bound last.
constexpr const char *boundNetworks = "QuickLogin_BingStatus", *accountId = "QuickLogin_AccountId", *accountName = "QuickLogin_AccountName";
}

/// Keys under which the device stores the game that the player has last chosen to switch to.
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

/// Ids of channels. A channel is the store that the game comes from, or the social network that an account is bound to. Requests about an
/// account of the channel `signedOne` carry a signature.
namespace channels {
constexpr const char *facebook = "21101", *googlePlay = "21102", *signedOne = "21201";
}

}
