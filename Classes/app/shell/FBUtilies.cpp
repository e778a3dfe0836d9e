/*
 * Turns C++ calls into JNI calls of Java methods, with the signature derived from the argument
 * list. `tell` serves Java methods without a result and `ask` those that answer with a boolean;
 * most functions below are one call of either. Account functions that may leave the game for
 * another screen first go through `expectAbsence`, role reports share the list built by
 * `reportRole`, and posts to feeds go through the helper object that `share` fetches. A function
 * that uses `tell` learns nothing about how a log-in or dialog ended.
 */
#include "Classes/app/shell/FBUtilies.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/account/quickLogin.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/store/VipUtil.h"
#include "Classes/net/NetManager.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
using Values = std::vector<ShellValue>;

const std::string social = "com/dro/vek/sns/FBUtil", accounts = "org/dro/VEK/Loginment";

/// Returns the JNI signature of a Java method with these parameters, which are strings or integers.
std::string signatureOf(const Values& values, const char* result) {
    // The strings "a" and "b" followed by the number 3, with the result "V", give
    // "(Ljava/lang/String;Ljava/lang/String;I)V". Whatever is not a string is described as an
    // integer, so a call that passes an object must spell out its signature itself.
    std::string signature = "(";
    for (const ShellValue& value : values) signature += std::holds_alternative<std::string>(value) ? "Ljava/lang/String;" : "I";
    return signature + ")" + result;
}

// For Java methods that return void. The result says whether the call could be made, not whether
// the action succeeded.
bool tell(const std::string& shellClass, const char* method, const Values& values = {}) {
    return Shell::call(shellClass, method, signatureOf(values, "V"), values);
}

// For Java methods that return a boolean, which is passed on. JNI looks a method up by its whole
// signature, including the result, so `tell` and `ask` are not interchangeable for the same
// method.
bool ask(const std::string& shellClass, const char* method, const Values& values = {}) {
    return Shell::callBool(shellClass, method, signatureOf(values, "Z"), values);
}

// Must run before the call that opens the other screen, because the connection may drop as soon as
// the player is there.
void expectAbsence() { NetManager::getInstance()->setAutoConnect(true); }

bool askPlayer(const char* method) {
    expectAbsence();
    return ask(accounts, method);
}

// Sends the lord's data as nine values in a fixed order, followed by those in `more`. Java matches
// them by position, so a value must not be moved or left out; the second one is always empty.
// Needs `allianceInfo` to be set, also for a player without an alliance.
void reportRole(const char* method, const Values& more = {}) {
    const PlayerInfo& player = data()->playerInfo;
    const UserDefaults* settings = defaults();
    Values values = {settings->getStringForKey(quickLogin::region),
                     std::string(),
                     player.uid,
                     player.nickName,
                     std::to_string(player.level),
                     CCDevice::getDeviceUid(),
                     std::string("Android"),
                     settings->getStringForKey(quickLogin::channel),
                     player.allianceInfo->name};
    // The signature is built from the final list, so two more strings make `tell` look for a
    // method with two more parameters.
    values.insert(values.end(), more.begin(), more.end());
    tell(accounts, method, values);
}

// Unlike `tell`, this calls a method on a Java object, which is fetched anew for each post. If the
// shell returns no helper, nothing is shared.
void share(const char* method, const Values& values = {}) {
    ShellValue answer;
    Shell::call("org/dro/VEK/ZD", "getSNSHelper", "()Lcom/vakutech/qiv/sns/SNSHelper;", {}, &answer);
    if (const Ref<Object> helper = Shell::box(answer))
        Shell::callOn(helper, "org/dro/VEK/sns/SNSHelper", method, signatureOf(values, "V"), values);
}

void reportEvent(const char* method, const Values& values) {
    log::info("FBUtilies::fb %s", method);
    tell(social, method, values);
}
}

// Functions for the log-in to the social network

bool FBUtilies::fbLogin() { return ask(accounts, "Login"); }

// The stored lists are emptied and flushed before Java is called, so that they are gone even if
// the process ends during the log-out.
void FBUtilies::fbLogout() {
    UserDefaults* settings = defaults();
    settings->setStringForKey("inviteFriends", "");
    settings->setStringForKey("installFriendsInfo", "");
    settings->flush();
    tell(social, "callFacebookLogout");
}

bool FBUtilies::fbIsLogin() { return ask(social, "isLogin"); }

bool FBUtilies::fbHasGranted(Text permission) {
    const bool granted = ask(social, "facebookHasGranted", {permission});
    // Both texts must contain exactly one %s, because they share the argument.
    log::info(granted ? " fb has Granted %s" : "fb has not Granted %s", permission.c_str());
    return granted;
}

void FBUtilies::requestForMeInfo() { tell(social, "requestForMeInfo"); }

// Functions for the accounts to which the player can bind the game

bool FBUtilies::quikLogin(Text first, Text second, Text third, Text fourth) {
    return ask(accounts, "quikLogin", {first, second, third, fourth});
}
// The next three functions accept arguments for their callers' sake but pass none on: the Java
// methods take no parameters.
bool FBUtilies::fbBind(Text) { return askPlayer("facebookBind"); }
bool FBUtilies::gameCenterBind(Text) { return askPlayer("googlePlayBind"); }
bool FBUtilies::unBinding(Text, Text, Text, Text) { return askPlayer("facebookUnbind"); }
// The answer is dropped, but `ask` is still needed, because the Java method is looked up with a
// boolean result.
void FBUtilies::creatNewGame(Text first, Text second, Text third) { ask(accounts, "faceReset", {first, second, third}); }
// Type 1 switches by Facebook, and any other value by Google Play.
void FBUtilies::switchToNewGame(int type) { askPlayer(type == 1 ? "facebookSwitch" : "googlePlaySwitchUser"); }

// True means that the log-in was started. Whether the player completes it is not known here.
bool FBUtilies::callFaceBookLogin() {
    expectAbsence();
    return tell(accounts, "facebookLogOn");
}

bool FBUtilies::callGooglePlayLogin() {
    expectAbsence();
    return tell(accounts, "googleplayLogOn");
}

void FBUtilies::doYingYongBaoLogin(int type) { tell(accounts, "doYingYongBaoLogin", {type}); }
void FBUtilies::doYingYongBaoExit() { tell(accounts, "doYingYongBaoExit"); }
void FBUtilies::showFuQuang() { tell(accounts, "showFuQuang"); }

void FBUtilies::creatPlayer() { reportRole("creatPlayer"); }
void FBUtilies::upgradePlayerLevel() { reportRole("upgradePlayerLevel"); }

// Adds the VIP level, computed from the VIP score, and the total paid as the tenth and eleventh
// values, both as text.
void FBUtilies::upLoadPlayerRoleInfo() {
    const PlayerInfo& player = data()->playerInfo;
    reportRole("upLoadPlayerRoleInfo", {std::to_string(VipUtil::getVipLevel(player.vipScore)), std::to_string(player.payTotal)});
}

// Functions for the player's friends in the social network

void FBUtilies::getFBFriendList() { tell(social, "getFriendsList"); }
void FBUtilies::inviteFriends() { tell(social, "inviteFriends"); }
void FBUtilies::getAppRequestList() { tell(social, "getAppRequestList"); }
void FBUtilies::appInvite(Text link) { tell(social, "appInvite", {link}); }

// Builds one Java record per id, in the order of `ids`. If `ids` is null or empty, the request is
// still sent, with an empty list. If a record cannot be created, the function returns at once and
// nobody gets a request.
void FBUtilies::postFBSelectedFriendList(const Array* ids, Text message, Text type) {
    const std::string friendClass = "com/dro/vek/sns/FBFriendPoj";
    const Ref<Array> friends = Array::create();
    for (unsigned i = 0; ids && i < ids->count(); ++i) {
        const Ref<Object> record = Shell::create(friendClass);
        if (!record) return;
        Shell::callOn(record, friendClass, "setUserid", "(Ljava/lang/String;)V", {ids->stringAt(i)});
        friends->addObject(record);
    }
    // The signature is written by hand, because `signatureOf` would describe the list as an
    // integer.
    Shell::call(social, "sendFriendRequest", "(Ljava/util/ArrayList;Ljava/lang/String;Ljava/lang/String;)V",
                {Ref<Object>(friends.get()), message, type});
}

// Functions that share something in the social network

void FBUtilies::fbPublishFeedDialog(Text name, Text caption, Text description, Text link, Text picture, int type, Text ref) {
    // Java expects the link before the description, unlike this function's own parameters. Both
    // are strings, so neither the compiler nor the JNI lookup would notice if they were swapped.
    tell(social, "publishFeedDialog", {name, caption, link, description, picture, type, ref});
}

void FBUtilies::fbPostAction(Text action, Text objectType, Text object) {
    log::info("FBUtilies::fbPostAction");
    tell(social, "facebookPostAction", {action, objectType, object});
}

void FBUtilies::fbPostMethod(Text method, Text objectType, Text object, Text first, Text second, Text ref) {
    log::info("FBUtilies::fb fbPostMethod");
    tell(social, "facebookPostMethod", {method, objectType, object, first, second, ref});
}

void FBUtilies::fbLike() { tell(social, "showLike"); }
void FBUtilies::removeLike() { tell(social, "hideLike"); }
void FBUtilies::fbShowFansWall() { tell(social, "showFansWall"); }
void FBUtilies::checkIsGameFans_FB() { tell(social, "checkIsGameFans_FB"); }
void FBUtilies::postFeed_FB(Text text) { share("postFeed_facebook", {text}); }
void FBUtilies::postFeed_sina(Text text) { share("postFeed_sina", {text}); }
void FBUtilies::postFeed_email(Text subject, Text text) { share("postFeed_email", {subject, text}); }
void FBUtilies::postFeed_market() { share("postFeed_playStore"); }

// Functions that report events to the analytics service

void FBUtilies::appEventPurchaseItem(int page, int playerLevel, int cityLevel, int itemId, Text itemName, int unitPrice, int count,
                                     int totalPrice, Text screen) {
    // The parameter types decide which Java method is found: four integers, a string, three
    // integers and a string. Changing an `int` here to a string would need the same change in
    // Java.
    log::info("FBUtilies::appEventPurchaseItem");
    tell(social, "appPurchaseItem", {page, playerLevel, cityLevel, itemId, itemName, unitPrice, count, totalPrice, screen});
}

// `goldSteps` arrives already computed and is not limited here. For example, 120 gold gives 3, and
// 700 gold gives 10 instead of 14.
void FBUtilies::appEventSpeedUp(int cityLevel, int playerLevel, int kind, int goldSteps) {
    reportEvent("appEventSpeedUp", {cityLevel, playerLevel, kind, goldSteps});
}

void FBUtilies::appEventHireWorker(int cityLevel, int playerLevel) { reportEvent("appEventHireWorker", {cityLevel, playerLevel}); }

void FBUtilies::appEventGiftPackage(Text screen, Text packName, int packId, int cityLevel, int playerLevel) {
    reportEvent("appEventGiftPackage", {screen, packName, packId, cityLevel, playerLevel});
}

// Here, as in `appEventPurchaseItem`, the player's level comes before the city's; the other events
// with both levels have them the other way round. Both are integers, so a mix-up would go
// unnoticed.
void FBUtilies::appEventShareLog(Text serverId, int playerLevel, int cityLevel, Text textId) {
    reportEvent("appEventShareLog", {serverId, playerLevel, cityLevel, textId});
}

void FBUtilies::appEventLevelUp(int level) { reportEvent("appEventLevelUp", {level}); }
void FBUtilies::appEventFBEntrance(Text entrance) { reportEvent("appEventFBEntrance", {entrance}); }

void FBUtilies::appEventAllianceHonorExchange(Text itemName, int itemId, int cityLevel, int playerLevel, int rank) {
    reportEvent("appEventAllianceHonorExchange", {itemName, itemId, cityLevel, playerLevel, rank});
}

void FBUtilies::appEventAllianceScoreUsage(Text itemName, int itemId, int rank) {
    reportEvent("appEventAllianceScoreUsage", {itemName, itemId, rank});
}

}
