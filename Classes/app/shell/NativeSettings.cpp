#include <jni.h>

#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/storedText.h"
#include "Classes/app/Settings.h"
#include "Classes/app/shell/FrameThread.h"
#include "Classes/command/account/UserBindGaidCommand.h"
#include "Classes/controller/GameController.h"
#include "Classes/engine.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/Outcome.h"
#include "engine/device/Java.h"

// JNI functions with which the Android shell reads and writes settings, reports data about the device, and posts notifications. The shell
// may call them on any thread.

using namespace game;
using frameThread::run;
using java::fromString;
using java::toString;

namespace {

void keep(std::string GlobalData::*field, const std::string& text) {
    run([field, text] { data()->*field = text; });
}

void setPlatformUid(const std::string& uid) {
    data()->platformUid = uid;
    if (uid.empty()) return;
    UserDefaults* settings = defaults();
    // Each platform account has its own game. If the account has changed, delete the stored ids of the previous game.
    if (settings->getStringForKey("platformUid") != uid) {
        storeText("game_uid", "");
        storeText("account_uuid", "");
    }
    storeText("platformUid", uid);
    settings->flush();
    post("msg_platformUID");
}

/// Blocks the game's input while the shell is busy.
Outcome s_shellWait;

/// Stores the device's advertising id for `ImperialScene::recordGaid`. If that function has already missed the id, sends it to the server
/// at once.
void setAdvertisingId(const std::string& id) {
    if (data()->gaidState != "missed") {
        data()->gaidState = id;
        return;
    }
    data()->gaid = id;
    (new UserBindGaidCommand(id))->sendAndRelease();
}
}

#define NATIVE(TYPE, NAME) extern "C" JNIEXPORT TYPE JNICALL Java_org_lumo_ext_Native_##NAME

NATIVE(void, nativeSetConfig)(JNIEnv* env, jclass, jstring key, jstring value) {
    storeText(toString(env, key), toString(env, value));
    defaults()->flush();
}

NATIVE(jstring, nativeGetConfig)(JNIEnv* env, jclass, jstring key) {
    return fromString(env, defaults()->getStringForKey(toString(env, key)));
}

/// Returns the key with which the shell checks the signatures of purchases.
NATIVE(jstring, nativeGetGoogleEncodedPublickey)(JNIEnv* env, jclass) { return fromString(env, Settings::get("storePublicKey")); }

NATIVE(jstring, nativeGetAFKText)(JNIEnv* env, jclass) {
    return fromString(env, "You have a free chance on the lottery. Click it to try your luck!");
}

NATIVE(void, nativeSetGcmRegisterId)(JNIEnv* env, jclass, jstring id) { keep(&GlobalData::gcmRegisterId, toString(env, id)); }
NATIVE(void, nativeSetParseRegisterId)(JNIEnv* env, jclass, jstring id) { keep(&GlobalData::parseRegisterId, toString(env, id)); }
NATIVE(void, nativeSetAdReferrer)(JNIEnv* env, jclass, jstring referrer) { keep(&GlobalData::adReferrer, toString(env, referrer)); }
NATIVE(void, nativeSetFromCountry)(JNIEnv* env, jclass, jstring country) { keep(&GlobalData::fromCountry, toString(env, country)); }
NATIVE(void, nativeSetPlatformUID)(JNIEnv* env, jclass, jstring uid) {
    run([uid = toString(env, uid)] { setPlatformUid(uid); });
}
NATIVE(void, nativeSetGaid)(JNIEnv* env, jclass, jstring id) {
    run([id = toString(env, id)] { setAdvertisingId(id); });
}

NATIVE(void, nativeAPPLink)(JNIEnv* env, jclass, jstring text) {
    std::string link = toString(env, text);
    storeText("fbAPPLink", link);
    defaults()->flush();
    // Log the link only at the level `debug`, which devices do not record: the link may contain an access token.
    log::debug("fb nativeAPPLink= %s ", link.c_str());
}

NATIVE(void, nativeShowWaitInterface)(JNIEnv*, jclass) {
    run([] { s_shellWait = Outcome().blocking(); });
}
NATIVE(void, nativeRemoveWaitInterface)(JNIEnv*, jclass) {
    run([] { s_shellWait = {}; });
}
NATIVE(void, quitGame)(JNIEnv*, jclass) {
    run([] { GameController::getInstance()->quitGame(); });
}

NATIVE(void, nativePostNotification)(JNIEnv* env, jclass, jstring name) {
    run([name = toString(env, name)] { post(name); });
}
NATIVE(void, nativePostNotificationArgs)(JNIEnv* env, jclass, jstring name, jstring argument) {
    run([name = toString(env, name), argument = toString(env, argument)] { post(name, String::create(argument)); });
}

// The shell calls the following functions, but the game does not need them, so they do nothing.
NATIVE(void, nativeSetConnectConfig)(JNIEnv*, jclass) {}
NATIVE(void, nativeSetABTestConfig)(JNIEnv*, jclass) {}
NATIVE(void, nativeShowLoginPanel)(JNIEnv*, jclass) {}
NATIVE(void, nativeCloseLoginPanel)(JNIEnv*, jclass) {}
NATIVE(jint, nativeGetAbFlag)(JNIEnv*, jclass) { return 0; }
NATIVE(jint, nativeGetServerId)(JNIEnv*, jclass) { return 0; }
NATIVE(jint, nativeIsGECLogEnable)(JNIEnv*, jclass) { return 0; }
NATIVE(jstring, nativeGetMultiLangText)(JNIEnv*, jclass) { return nullptr; }
