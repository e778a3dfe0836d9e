/*
 * Carries results from Java into the game. The functions convert their Java strings to std::string
 * at once, because a jstring is valid only during the call, and hand a closure to `run`. Settings,
 * notifications and controllers are touched only inside such closures. A result then takes one of
 * three ways: it is written to the settings and announced by a notification, passed directly to
 * BindManager, or, for purchases, used to reset the payment state. Where a result is both stored
 * and announced, storing comes first, so that a receiver can already read the new settings.
 */
#include <jni.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/FrameThread.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/quickLogin.h"
#include "engine/device/Java.h"

// JNI functions with which the Android shell reports results from the social network and the account platform. The shell may call them on
// any thread.

using namespace game;
using frameThread::run;
using java::toString;

namespace {
using Entries = std::vector<std::pair<const char*, std::string>>;

// Writes the entries in their order without flushing. Callers that need them on disk at once use
// `keep`, which flushes once for the whole batch.
void note(const Entries& entries) {
    for (const auto& [key, value] : entries) defaults()->setStringForKey(key, value);
}

void keep(const Entries& entries) {
    note(entries);
    defaults()->flush();
}

// The closure copies the entries but holds `name` as a bare pointer, so the name must outlive the
// call. The callers pass string literals.
void keepAndPost(const Entries& entries, const char* name) {
    run([entries, name] {
        keep(entries);
        post(name);
    });
}

// Only a std::string crosses to the other thread. The String object is created inside the closure,
// where it is also used.
void postText(const char* name, const std::string& text) {
    run([name, text] { post(name, String::create(text)); });
}

// Shared by both log-in functions, which therefore end in the same notification. That notification
// carries no object, so receivers have to read the values from the settings.
void keepLogIn(JNIEnv* env, jstring openId, jstring userId, jstring channel, jstring token, jstring serverId, jstring port,
               jstring region) {
    keepAndPost({{quickLogin::openId, toString(env, openId)},
                 {quickLogin::userId, toString(env, userId)},
                 {quickLogin::channel, toString(env, channel)},
                 {quickLogin::token, toString(env, token)},
                 {quickLogin::serverId, toString(env, serverId)},
                 {quickLogin::serverPort, toString(env, port)},
                 {quickLogin::region, toString(env, region)}},
                "msgThirdPartyLoginBack");
}

/// Returns the settings that are stored after the player has bound the game to an account.
Entries bindingOf(JNIEnv* env, const SocialNetwork& network, jstring openId, jstring accountId, jstring token, jstring name) {
    // Stores the account's id and name twice: under the keys common to all networks, which the
    // next binding overwrites, and under the keys of this network.
    return {{quickLogin::openId, toString(env, openId)},       {quickLogin::token, toString(env, token)},
            {quickLogin::accountId, toString(env, accountId)}, {quickLogin::accountName, toString(env, name)},
            {network.idKey, toString(env, accountId)},         {network.nameKey, toString(env, name)}};
}

// Only this network's id and name are emptied. The common token, accountId and accountName keep
// their values.
Entries unbindingOf(JNIEnv* env, const SocialNetwork& network, jstring openId) {
    return {{quickLogin::openId, toString(env, openId)}, {network.idKey, ""}, {network.nameKey, ""}};
}

/// Posts the result of binding the game to an account, or of removing this binding. Stores the entries only if `result` is 0, which means
/// success.
void endBinding(const char* notification, jint result, const SocialNetwork& network, bool isBound, const Entries& entries) {
    // Copies the network's bit instead of capturing the reference, so the closure does not depend
    // on the lifetime of `network`.
    run([notification, result, bit = network.bit, isBound, entries] {
        if (result == 0) {
            BindManager::noteBinding(bit, isBound);
            keep(entries);
        }
        // Failures are posted, too. A result of 3, for example, arrives as the text "3" while the
        // settings and the noted bindings stay unchanged.
        post(notification, String::create(std::to_string(result)));
    });
}

// Unlike `endBinding`, this stores the entries whatever the result is, and does not flush them. A
// receiver must look at the posted number before it relies on the stored values.
void noteAndPostResult(const Entries& entries, const char* notification, jint result) {
    run([entries, notification, result] {
        note(entries);
        post(notification, String::create(std::to_string(result)));
    });
}

// The callbacks of both networks end here and reach the same BindManager function with the same
// five strings. Nothing is added that would tell the networks apart.
void passLogIn(JNIEnv* env, jstring result, jstring second, jstring token, jstring accountId, jstring name) {
    run([result = toString(env, result), second = toString(env, second), token = toString(env, token), accountId = toString(env, accountId),
         name = toString(env, name)] { BindManager::getInstance()->FaceBookSDKCallBack(result, second, token, accountId, name); });
}

// Resets the state after any outcome, so that a failed or cancelled purchase does not leave the
// game waiting in the outer activity.
void endPurchase() {
    run([] {
        data()->isInOuterActivity = false;
        payments()->setPayState(PayController::Idle);
    });
}
}

// Builds the exported name by which the Java runtime finds the function: SOCIAL(nativeSetIsFBFan)
// becomes Java_com_dro_vek_sns_FBUtil_nativeSetIsFBFan. The names must match the Java declarations
// letter by letter, including odd spellings such as nativeThirdPatyLoginResult.
#define SOCIAL(NAME) extern "C" JNIEXPORT void JNICALL Java_com_dro_vek_sns_FBUtil_##NAME

// JNI functions for the social network

SOCIAL(nativeSetIsLogin)(JNIEnv* env, jclass, jboolean isLoggedIn, jstring uid, jstring name) {
    // A report of "not logged in" is ignored, so the name and uid of an earlier log-in stay in the
    // settings.
    if (!isLoggedIn) return;
    run([uid = toString(env, uid), name = toString(env, name)] {
        keep({{"tmpFaceBook_Name", name}, {"tmpFaceBook_uid", uid}});
        post("MFBLoginSucess", String::create(uid));
    });
}

SOCIAL(nativeSetIsFBFan)(JNIEnv*, jclass, jboolean isFan) {
    run([isFan] { post("MFBFans", Boolean::create(isFan != 0)); });
}

// The result goes into the settings as text, whatever its value. The notification itself carries
// nothing.
SOCIAL(nativeSetRequestResult)(JNIEnv* env, jclass, jint result, jstring requestId) {
    keepAndPost({{"FB_RequestResult", std::to_string(result)}, {"FB_RequestId", toString(env, requestId)}}, "MFBRequestResult");
}

SOCIAL(nativeSetFeedDialogResult)(JNIEnv*, jclass, jint result) {
    // Any result other than 1 is dropped silently. The entry list is empty because only the
    // notification matters here.
    if (result == 1) keepAndPost({}, "MFBFeedDialogResult");
}

// The same text serves as the key of the setting and as the name of the notification.
SOCIAL(nativeSetFBUID)(JNIEnv* env, jclass, jstring uid) {
    keepAndPost({{"FB_request_user_id", toString(env, uid)}}, "FB_request_user_id");
}

SOCIAL(nativeSendFriendsList)(JNIEnv* env, jclass, jstring friends) {
    keepAndPost({{"installFriendsInfo", toString(env, friends)}}, "MFBFriendsList");
}

SOCIAL(nativeSendInviteFriendsList)(JNIEnv* env, jclass, jstring friends) {
    keepAndPost({{"inviteFriends", toString(env, friends)}}, "MFBInviteFriends");
}

SOCIAL(nativeSendRequestFriendsList)(JNIEnv* env, jclass, jstring friends) {
    // Logs only the length in bytes, not the list itself.
    log::debug("fb appRequestFriends: %zu bytes", toString(env, friends).size());
    keepAndPost({{"appRequestFriends", toString(env, friends)}}, "FB_app_request_FriendsList");
}

// The address travels only in the notification and is not stored.
SOCIAL(nativeSendHeadImgUrl)(JNIEnv* env, jclass, jstring url) { postText("MSG_GetHeadImgUrl", toString(env, url)); }

// JNI functions for accounts

SOCIAL(nativeQuickLoginResult)
(JNIEnv* env, jclass, jstring openId, jstring userId, jstring channel, jstring token, jstring serverId, jstring port, jstring region) {
    keepLogIn(env, openId, userId, channel, token, serverId, port, region);
    // This is a second closure, handed over after the one from `keepLogIn`. The bind check finds
    // the new log-in settings only if `run` keeps the order of its calls.
    run([] { BindManager::getInstance()->dispatchBindCheckCall(); });
}

SOCIAL(nativeThirdPatyLoginResult)
(JNIEnv* env, jclass, jstring openId, jstring userId, jstring channel, jstring token, jstring serverId, jstring port, jstring region) {
    keepLogIn(env, openId, userId, channel, token, serverId, port, region);
}

// The entries are built before the result is known to be good. `endBinding` discards them if the
// result is not 0.
SOCIAL(nativeBindingFBResult)(JNIEnv* env, jclass, jint result, jstring openId, jstring accountId, jstring token, jstring name) {
    endBinding("msgThirdPartyBindingBack", result, networks::facebook, true,
               bindingOf(env, networks::facebook, openId, accountId, token, name));
}

SOCIAL(nativeUnBindFBResult)(JNIEnv* env, jclass, jint result, jstring openId) {
    endBinding("msgThirdPartyUnbindingBack", result, networks::facebook, false, unbindingOf(env, networks::facebook, openId));
}

// The GC functions work on networks::googlePlay, although their notifications speak of the Game
// Center.
SOCIAL(nativeBindingGCResult)(JNIEnv* env, jclass, jint result, jstring openId, jstring accountId, jstring token, jstring name) {
    endBinding("msgThirdPartyGameCenterBindingBack", result, networks::googlePlay, true,
               bindingOf(env, networks::googlePlay, openId, accountId, token, name));
}

SOCIAL(nativeUnBindGCResult)(JNIEnv* env, jclass, jint result, jstring openId) {
    endBinding("msgThirdPartyGameCenterUnbindingBack", result, networks::googlePlay, false, unbindingOf(env, networks::googlePlay, openId));
}

// Uses the chosenGame keys instead of the quickLogin keys that a log-in writes.
SOCIAL(nativeCreatNewGameResult)(JNIEnv* env, jclass, jint result, jstring openId) {
    noteAndPostResult({{chosenGame::openId, toString(env, openId)}}, "msgCreatNewGameBack", result);
}

SOCIAL(nativeThirdPartySwitchResult)(JNIEnv* env, jclass, jint result, jstring openId, jstring name, jstring level) {
    noteAndPostResult({{chosenGame::openId, toString(env, openId)},
                       {chosenGame::lordName, toString(env, name)},
                       {chosenGame::lordLevel, toString(env, level)}},
                      "msgThirdPartySwitchBack", result);
}

SOCIAL(nativeBindCallWeb)
(JNIEnv* env, jclass, jstring openId, jstring deviceCode, jstring channel, jstring deviceType, jstring uniqueCode, jstring token,
 jstring accountId, jstring name) {
    // Stores nothing. All eight strings are copied into the closure and passed on in the order in
    // which they came.
    run([openId = toString(env, openId), deviceCode = toString(env, deviceCode), channel = toString(env, channel),
         deviceType = toString(env, deviceType), uniqueCode = toString(env, uniqueCode), token = toString(env, token),
         accountId = toString(env, accountId), name = toString(env, name)] {
        BindManager::getInstance()->CallWebBindFaceBook(openId, deviceCode, channel, deviceType, uniqueCode, token, accountId, name);
    });
}

SOCIAL(nativeFacebookCallBack)(JNIEnv* env, jclass, jstring result, jstring second, jstring token, jstring accountId, jstring name) {
    passLogIn(env, result, second, token, accountId, name);
}

SOCIAL(nativeGoogleplayCallBack)(JNIEnv* env, jclass, jstring result, jstring second, jstring token, jstring accountId, jstring name) {
    passLogIn(env, result, second, token, accountId, name);
}

// Written out in full because it belongs to another Java class than the one built into SOCIAL.
extern "C" JNIEXPORT void JNICALL Java_com_dro_vek_util_MyGooglePlusUtil_nativeSetIsLogin(JNIEnv* env, jclass, jboolean isLoggedIn,
                                                                                          jstring id) {
    if (isLoggedIn) postText("MGPLoginSucess", toString(env, id));
}

// JNI functions that the shell calls when a purchase on the account platform has ended. They need not check the result, because the
// platform itself reports it to the server

SOCIAL(nativePayForGoldResult)(JNIEnv*, jclass, jint, jstring) { endPurchase(); }
// The unnamed parameters must stay, because the Java side passes them even though they are not
// used.
SOCIAL(nativeThirdPayForGoldResult)(JNIEnv*, jclass, jint, jstring) { endPurchase(); }
