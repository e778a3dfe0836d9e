#pragma once

// The account that the device logs in with. The shell and the account service use the same names.

namespace game {

/// Keys of the user defaults.
namespace quickLogin {
constexpr const char *openId = "QuickLogin_OpenId", *userId = "QuickLogin_Userid", *channel = "QuickLogin_Channel";
constexpr const char *token = "QuickLogin_Tocken", *region = "QuickLogin_Region";
constexpr const char *serverId = "QuickLogin_ServerId", *serverPort = "QuickLogin_ServerPort";
/// One bit for each social network that the account is bound to, and the account there.
constexpr const char *boundNetworks = "QuickLogin_BingStatus", *accountId = "QuickLogin_AccountId", *accountName = "QuickLogin_AccountName";
}

/// Another game that the player may enter, with its lord where he is known: that of another account, or a new one. It stays
/// aside until this game is left.
namespace chosenGame {
constexpr const char *openId = "AccountSwitch_OpenId", *lordName = "AccountSwitch_UserName", *lordLevel = "AccountSwitch_UserLevel";
}

/// An account elsewhere that a game can be bound to: its bit in `boundNetworks`, and where its id and its owner's name are kept.
struct SocialNetwork {
    int bit;
    const char *idKey, *nameKey;
};
namespace networks {
constexpr SocialNetwork facebook{1, "facebookUserID", "FaceBook_Name"}, googlePlay{2, "googlePlayID", "googlePlayName"};
}

/// Where a game comes from or is bound to. Requests to the last are signed.
namespace channels {
constexpr const char *facebook = "21101", *googlePlay = "21102", *signedOne = "21201";
}

}
