/*
 * Imitates a social network and account log-ins with functions that answer from constant sample
 * data. Most actions take two steps: they store their result as text in the user defaults, then
 * queue a notification on the main thread, after which the game can read the text. The account
 * links skip the store and call BindManager from the queue instead. One log-in flag in memory is
 * shared by the log-in, the log-out and the two queries.
 */
#include "player/DesktopSocial.h"

#include <memory>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/BindManager.h"
#include "engine/device/Shell.h"

using namespace game;

namespace {
using Arguments = std::vector<ShellValue>;

constexpr const char* network = "com/dro/vek/sns/FBUtil";
constexpr const char* friendRecord = "com/dro/vek/sns/FBFriendPoj";
constexpr const char* playing = R"([{"id": "900", "name": "Anna"}, {"id": "902", "name": "Dan"}])";
constexpr const char* invitable = R"([{"id": "903", "name": "Mira"}, {"id": "904", "name": "Bartholomew"}, {"id": "905", "name": "Elif"}])";
// Account 900 sends two of the requests and is also in the list of playing friends; account 9001
// is in neither list of friends.
constexpr const char* requests = R"([
    {"id": "1", "action_type": "invite", "created_time": "2024-01-01T09:30:00+0000", "from": {"id": "900", "name": "Anna"}},
    {"id": "2", "action_type": "send", "created_time": "2024-01-01T10:00:00+0000", "from": {"id": "900", "name": "Anna"}},
    {"id": "3", "action_type": "invite", "created_time": "2024-01-01T10:15:00+0000", "from": {"id": "9001", "name": "Jonas"}}])";

void store(const char* key, const char* value) { UserDefaults::sharedUserDefault()->setStringForKey(key, value); }

/// Posts the notification after the present call has returned, as a real social network would.
void postLater(const char* name) {
    // The task holds only the pointer, so the name must still be valid when it runs; the callers
    // here pass string literals.
    Director::getInstance()->performOnMainThread([name] { post(name); });
}

// Stores before it posts, so that whoever receives the notification already finds the value under
// the key.
void deliver(const char* key, const char* value, const char* name) {
    store(key, value);
    postLater(name);
}

void on(const char* method, const std::function<void()>& action) {
    Shell::setFunction(network, method, [action](const Arguments&) {
        action();
        return ShellValue();
    });
}

/// Registers the log-in to another service, with which the player links or unlinks the game's account, or changes to another one.
void offerAccount(const char* method, const std::string& id) {
    Shell::setFunction("org/dro/VEK/Loginment", method, [id](const Arguments&) {
        Director::getInstance()->performOnMainThread(
            [id] { BindManager::getInstance()->FaceBookSDKCallBack("1", "", "token", id, lang("test_account")); });
        return ShellValue(true);
    });
}
}

void installDesktopSocial() {
    // The registered functions outlive this call, so they share the ownership of the flag; a
    // reference to a local variable would dangle.
    const auto isLoggedIn = std::make_shared<bool>(false);
    Shell::setFunction("org/dro/VEK/Loginment", "Login", [isLoggedIn](const Arguments&) {
        store("tmpFaceBook_Name", lang("test_account").c_str());
        deliver("tmpFaceBook_uid", "899", "MFBLoginSucess");
        // Sets the flag and returns true in one step, so isLogin already answers true when the
        // queued notification arrives.
        return ShellValue(*isLoggedIn = true);
    });
    offerAccount("facebookLogOn", "899");
    offerAccount("googleplayLogOn", "G899");
    Shell::setFunction(network, "isLogin", [isLoggedIn](const Arguments&) { return ShellValue(*isLoggedIn); });
    Shell::setFunction(network, "facebookHasGranted", [isLoggedIn](const Arguments&) { return ShellValue(*isLoggedIn); });
    Shell::setFunction(friendRecord, "<init>", [](const Arguments&) { return ShellValue(Ref<Object>(Dictionary::create())); });
    on("callFacebookLogout", [isLoggedIn] { *isLoggedIn = false; });
    on("getFriendsList", [] { deliver("installFriendsInfo", playing, "MFBFriendsList"); });
    on("inviteFriends", [] {
        deliver("installFriendsInfo", playing, "MFBFriendsList");
        deliver("inviteFriends", invitable, "MFBInviteFriends");
    });
    on("getAppRequestList", [] { deliver("appRequestFriends", requests, "FB_app_request_FriendsList"); });
    on("sendFriendRequest", [] { deliver("FB_RequestResult", "1", "MFBRequestResult"); });
    on("publishFeedDialog", [] { postLater("MFBFeedDialogResult"); });
}
