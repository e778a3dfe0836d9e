#include <jni.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/account/BindManager.h"
#include "Classes/controller/store/PayController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/account/quickLogin.h"
#include "engine/device/Java.h"

// Through these the shell's social network and account platform tell their results, on the frame loop's thread.

using namespace game;
using java::toString;

namespace {
using Entries = std::initializer_list<std::pair<const char*, jstring>>;

void note(JNIEnv* env, Entries entries) {
    for (const auto& [key, value] : entries) defaults()->setStringForKey(key, value ? toString(env, value) : "");
}

void keep(JNIEnv* env, Entries entries) {
    note(env, entries);
    defaults()->flush();
}

void postResult(const char* name, int result) { post(name, String::create(std::to_string(result))); }

void keepLogIn(JNIEnv* env, jstring openId, jstring userId, jstring channel, jstring token, jstring serverId, jstring port,
               jstring region) {
    keep(env, {{quickLogin::openId, openId},
               {quickLogin::userId, userId},
               {quickLogin::channel, channel},
               {quickLogin::token, token},
               {quickLogin::serverId, serverId},
               {quickLogin::serverPort, port},
               {quickLogin::region, region}});
    post("msgThirdPartyLoginBack");
}

/// Without an account, the network is unbound.
void keepAccount(JNIEnv* env, const SocialNetwork& network, jstring openId, jstring accountId = nullptr, jstring name = nullptr) {
    BindManager::noteBinding(network.bit, accountId);
    keep(env, {{quickLogin::openId, openId}, {network.idKey, accountId}, {network.nameKey, name}});
}

void keepBinding(JNIEnv* env, const SocialNetwork& network, jstring openId, jstring accountId, jstring token, jstring name) {
    note(env, {{quickLogin::token, token}, {quickLogin::accountId, accountId}, {quickLogin::accountName, name}});
    keepAccount(env, network, openId, accountId, name);
}

void passLogIn(JNIEnv* env, jstring result, jstring second, jstring token, jstring accountId, jstring name) {
    BindManager::getInstance()->FaceBookSDKCallBack(toString(env, result), toString(env, second), toString(env, token),
                                                    toString(env, accountId), toString(env, name));
}

void endPurchase() {
    data()->isInOuterActivity = false;
    PayController::getInstance()->setPayState(PayController::Idle);
}
}

#define SOCIAL(NAME) extern "C" JNIEXPORT void JNICALL Java_com_dro_vek_sns_FBUtil_##NAME

// The social network

SOCIAL(nativeSetIsLogin)(JNIEnv* env, jclass, jboolean isLoggedIn, jstring uid, jstring name) {
    if (!isLoggedIn) return;
    keep(env, {{"tmpFaceBook_Name", name}, {"tmpFaceBook_uid", uid}});
    post("MFBLoginSucess", String::create(toString(env, uid)));
}

SOCIAL(nativeSetIsFBFan)(JNIEnv*, jclass, jboolean isFan) { post("MFBFans", Boolean::create(isFan != 0)); }

SOCIAL(nativeSetRequestResult)(JNIEnv* env, jclass, jint result, jstring requestId) {
    defaults()->setIntegerForKey("FB_RequestResult", result);
    keep(env, {{"FB_RequestId", requestId}});
    post("MFBRequestResult");
}

SOCIAL(nativeSetFeedDialogResult)(JNIEnv*, jclass, jint result) {
    if (result == 1) post("MFBFeedDialogResult");
}

SOCIAL(nativeSetFBUID)(JNIEnv* env, jclass, jstring uid) {
    keep(env, {{"FB_request_user_id", uid}});
    post("FB_request_user_id");
}

SOCIAL(nativeSendFriendsList)(JNIEnv* env, jclass, jstring friends) {
    keep(env, {{"installFriendsInfo", friends}});
    post("MFBFriendsList");
}

SOCIAL(nativeSendInviteFriendsList)(JNIEnv* env, jclass, jstring friends) {
    keep(env, {{"inviteFriends", friends}});
    post("MFBInviteFriends");
}

SOCIAL(nativeSendRequestFriendsList)(JNIEnv* env, jclass, jstring friends) {
    log::debug("fb appRequestFriends: %zu bytes", toString(env, friends).size());
    keep(env, {{"appRequestFriends", friends}});
    post("FB_app_request_FriendsList");
}

SOCIAL(nativeSendHeadImgUrl)(JNIEnv* env, jclass, jstring url) { post("MSG_GetHeadImgUrl", String::create(toString(env, url))); }

// Accounts

SOCIAL(nativeQuickLoginResult)
(JNIEnv* env, jclass, jstring openId, jstring userId, jstring channel, jstring token, jstring serverId, jstring port, jstring region) {
    keepLogIn(env, openId, userId, channel, token, serverId, port, region);
    BindManager::getInstance()->dispatchBindCheckCall();
}

SOCIAL(nativeThirdPatyLoginResult)
(JNIEnv* env, jclass, jstring openId, jstring userId, jstring channel, jstring token, jstring serverId, jstring port, jstring region) {
    keepLogIn(env, openId, userId, channel, token, serverId, port, region);
}

SOCIAL(nativeBindingFBResult)(JNIEnv* env, jclass, jint result, jstring openId, jstring accountId, jstring token, jstring name) {
    if (result == 0) keepBinding(env, networks::facebook, openId, accountId, token, name);
    postResult("msgThirdPartyBindingBack", result);
}

SOCIAL(nativeUnBindFBResult)(JNIEnv* env, jclass, jint result, jstring openId) {
    if (result == 0) keepAccount(env, networks::facebook, openId);
    postResult("msgThirdPartyUnbindingBack", result);
}

SOCIAL(nativeBindingGCResult)(JNIEnv* env, jclass, jint result, jstring openId, jstring accountId, jstring token, jstring name) {
    if (result == 0) keepBinding(env, networks::googlePlay, openId, accountId, token, name);
    postResult("msgThirdPartyGameCenterBindingBack", result);
}

SOCIAL(nativeUnBindGCResult)(JNIEnv* env, jclass, jint result, jstring openId) {
    if (result == 0) keepAccount(env, networks::googlePlay, openId);
    postResult("msgThirdPartyGameCenterUnbindingBack", result);
}

SOCIAL(nativeCreatNewGameResult)(JNIEnv* env, jclass, jint result, jstring openId) {
    note(env, {{chosenGame::openId, openId}});
    postResult("msgCreatNewGameBack", result);
}

SOCIAL(nativeThirdPartySwitchResult)(JNIEnv* env, jclass, jint result, jstring openId, jstring name, jstring level) {
    note(env, {{chosenGame::openId, openId}, {chosenGame::lordName, name}, {chosenGame::lordLevel, level}});
    postResult("msgThirdPartySwitchBack", result);
}

SOCIAL(nativeBindCallWeb)
(JNIEnv* env, jclass, jstring openId, jstring deviceCode, jstring channel, jstring deviceType, jstring uniqueCode, jstring token,
 jstring accountId, jstring name) {
    BindManager::getInstance()->CallWebBindFaceBook(toString(env, openId), toString(env, deviceCode), toString(env, channel),
                                                    toString(env, deviceType), toString(env, uniqueCode), toString(env, token),
                                                    toString(env, accountId), toString(env, name));
}

SOCIAL(nativeFacebookCallBack)(JNIEnv* env, jclass, jstring result, jstring second, jstring token, jstring accountId, jstring name) {
    passLogIn(env, result, second, token, accountId, name);
}

SOCIAL(nativeGoogleplayCallBack)(JNIEnv* env, jclass, jstring result, jstring second, jstring token, jstring accountId, jstring name) {
    passLogIn(env, result, second, token, accountId, name);
}

extern "C" JNIEXPORT void JNICALL Java_com_dro_vek_util_MyGooglePlusUtil_nativeSetIsLogin(JNIEnv* env, jclass, jboolean isLoggedIn,
                                                                                          jstring id) {
    if (isLoggedIn) post("MGPLoginSucess", String::create(toString(env, id)));
}

// Purchases through a platform, which tells the server by itself

SOCIAL(nativePayForGoldResult)(JNIEnv*, jclass, jint, jstring) { endPurchase(); }
SOCIAL(nativeThirdPayForGoldResult)(JNIEnv*, jclass, jint, jstring) { endPurchase(); }
