/*
 * Forwards questions and commands about the device, notifications and platform accounts to static
 * Java methods of the Android shell. Most methods are one call through `ask`, `tell` or `Shell`,
 * with a JNI signature that states the parameter and result types. A few answers are kept for the
 * life of the process; the others are fetched anew on each call.
 */
#include "Classes/app/shell/CCDevice.h"

#include "engine/device/Json.h"
#include "engine/device/Shell.h"

namespace game {

namespace {
// Names of the Android shell's Java classes
constexpr const char* device = "org/lumo/ext/Device";
constexpr const char* helper = "org/lumo/lib/LumoHelper";
constexpr const char* services = "org/lumo/ext/CppCallJava";
// Java class paths are case-sensitive, and this class is not the one in `platform`, despite the
// similar name. A method moved to the wrong constant would not be found.
constexpr const char* notices = "org/dro/VEK/Jni";
constexpr const char* platform = "com/dro/vek/jni/Jni";
constexpr const char* gameService = "com/dro/vek/util/MyGooglePlusUtil";
constexpr const char* rating = "com/vakutech/pelmo/RateUtil";

// JNI signatures: parameter types stand in brackets and the result type follows. `V` is void, `I`
// an int and `Z` a boolean.
constexpr const char* text = "()Ljava/lang/String;";
constexpr const char* threeTexts = "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V";

std::string ask(const char* type, const char* method) { return Shell::callString(type, method, text); }

/// Calls a method of the shell, and stores its answer. Once there is an answer that is not empty, later calls return the stored one.
std::string remembered(const char* method) {
    static std::map<std::string, std::string> answers;
    // A new name gets an empty entry, which the reference then fills in place. The key is the
    // method's name alone, which is enough because every question here goes to `device`. Methods
    // of a second class would need the class in the key.
    std::string& answer = answers[method];
    if (answer.empty()) answer = ask(device, method);
    return answer;
}

void tell(const char* type, const char* method) { Shell::call(type, method, "()V"); }
// The overload is chosen by the argument's type, and each one has the matching signature. A Java
// method with another parameter type needs its own `Shell::call`.
void tell(const char* type, const char* method, int number) { Shell::call(type, method, "(I)V", {number}); }
void tell(const char* type, const char* method, const std::string& what) { Shell::call(type, method, "(Ljava/lang/String;)V", {what}); }
}

// Once answered, the language stays the same until the process ends, even if the player changes it
// on the device meanwhile.
std::string CCDevice::getLanguage() { return remembered("getLanguage"); }
// Not remembered, unlike the language and version, so each call crosses into Java.
std::string CCDevice::getChannel() { return ask(device, "getChannel"); }
std::string CCDevice::getDeviceUid() { return ask(device, "getUid"); }
std::string CCDevice::getVersionName() { return remembered("getVersionName"); }
std::string CCDevice::getVersionCode() { return remembered("getVersionCode"); }
std::string CCDevice::getHandSetInfo() { return remembered("getHandSetInfo"); }
std::string CCDevice::getAccountInfo() { return ask(device, "getAccountInfo"); }
std::string CCDevice::getPublishChannelId() { return ask(services, "getPublishChannelId"); }
std::string CCDevice::getPublishRegion() { return ask(services, "getPublishRegion"); }
std::string CCDevice::getSDcardPath() { return ask(services, "getSDcardPath"); }
bool CCDevice::hasEnoughSpace(int size) { return Shell::callBool(device, "hasEnoughSpace", "(I)Z", {size}); }

// Joined without a space: "9" becomes "Android9". An empty answer stays empty, so a caller can
// still tell that the version is missing.
std::string CCDevice::getOSVersion() {
    std::string version = ask(helper, "getOSVersion");
    return version.empty() ? "" : "Android" + version;
}

// Here an empty answer becomes "unknown", so callers never receive an empty model.
std::string CCDevice::getDeviceModel() {
    std::string model = ask(helper, "getDeviceModel");
    return model.empty() ? "unknown" : model;
}

int CCDevice::getDotsPerInch() { return Shell::callInt(helper, "getDPI", "()I"); }

// The shell method that receives the address is `showWebView`.
void CCDevice::openURL(const std::string& url) { tell(device, "showWebView", url); }
std::string CCDevice::clipboardGetText() { return ask(device, "clipboardGetText"); }
void CCDevice::clipboardSetText(const std::string& what) { tell(device, "clipboardSetText", what); }
void CCDevice::sendMail(const std::string& to, const std::string& subject, const std::string& body) {
    Shell::call(services, "sendMail", threeTexts, {to, subject, body});
}
void CCDevice::updateVersion(const std::string& url) { tell(services, "gotoMarket", url); }
// Three ints look alike to the compiler, so only their order tells the shell which is which.
void CCDevice::onUploadPhoto(int userId, int choice, int flag) { Shell::call(services, "onUploadPhoto", "(III)V", {userId, choice, flag}); }
void CCDevice::finishGame() { tell(notices, "finishGame"); }
void CCDevice::rateApp() { tell(rating, "rate"); }

void CCDevice::pushNotice(int id, int delay, const std::string& what, const std::string& sound, const std::string& kind) {
    // The signature lists two ints and three strings, in the same order as the values in braces. A
    // parameter added to one must be added to the other and to the Java method.
    Shell::call(notices, "pushNotification", "(IILjava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", {id, delay, what, sound, kind});
}
void CCDevice::cancelNotice(int id) { tell(notices, "cancelNotification", id); }
std::string CCDevice::getPushRecordData() { return ask(notices, "getPushRecordData"); }
std::string CCDevice::getPushClickData() { return ask(notices, "getPushClickData"); }
void CCDevice::clearPushCache() { tell(notices, "clearPushCache"); }

void CCDevice::doPlatformLogin() { tell(platform, "doPlatformLogin"); }
void CCDevice::doPlatformQuit() { tell(platform, "doPlatformQuit"); }
void CCDevice::doPlatformCollectUserInfo(const std::string& userId, const std::string& name, const std::string& extra) {
    // Goes to `notices`, while the login and quit calls above go to `platform`.
    Shell::call(notices, "doSetHelpShiftUserInfo", threeTexts, {userId, name, extra});
}
void CCDevice::setTestinUser(const std::string& userId) { tell(notices, "setTestinUser", userId); }
// The number is passed on unchecked in this and the next three methods; its meaning is left to the
// shell.
void CCDevice::login_Platform(int number) { tell(services, "login_Platform", number); }
void CCDevice::logout_Platform(int number) { tell(services, "logout_Platform", number); }
bool CCDevice::isAvailable_Platform(int number) { return Shell::callBool(services, "isAvailable_Platform", "(I)Z", {number}); }
bool CCDevice::isConnected_Platform(int number) { return Shell::callBool(services, "isConnected_Platform", "(I)Z", {number}); }

// Copies three known keys from the shell's JSON answer and ignores the rest. A key with an empty
// text is left out, so callers must be ready for missing keys, or for a dictionary with none of
// them. Even `is_connect` is stored as text.
Dictionary* CCDevice::getLoginedInfo_Platform(int number) {
    Json answer = Json::parse(Shell::callString(services, "getLoginedInfo_Platform", "(I)Ljava/lang/String;", {number}));
    Dictionary* info = Dictionary::create();
    for (const char* key : {"userName", "userId", "is_connect"})
        if (!answer.getString(key).empty()) info->setString(answer.getString(key), key);
    return info;
}

// These three use a class of their own and take no platform number, unlike the `_Platform` methods
// above.
void CCDevice::GooglePlusLogin() { tell(gameService, "GooglePlusLogin"); }
void CCDevice::GooglePlusLogout() { tell(gameService, "GooglePlusLogout"); }
bool CCDevice::GooglePlusIsLogin() { return Shell::callBool(gameService, "GooglePlusIsLogin", "()Z"); }

}
