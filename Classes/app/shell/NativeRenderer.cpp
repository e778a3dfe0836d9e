#include <jni.h>
#include <unistd.h>

#include "Classes/app/AppDelegate.h"
#include "Classes/app/shell/FrameThread.h"
#include "engine/control/TextInput.h"
#include "engine/device/Authorities.h"
#include "engine/device/Files.h"
#include "engine/device/Java.h"
#include "engine/device/Log.h"
#include "engine/device/UserDefaults.h"
#include "engine/run/Director.h"
#include "engine/run/Keypad.h"
#include "engine/run/Rhythm.h"
#include "engine/touch/Touch.h"

// JNI functions with which the Android shell starts the game, runs its frames, and passes touches and keys. The shell calls all of them on
// the same thread.

using namespace engine;

namespace {
constexpr const char* helper = "org/lumo/lib/LumoHelper";
constexpr jint backKey = 4, menuKey = 82;
enum TouchPhase { Began, Moved, Ended, Cancelled };

/// Copies the device's certificates into one file, with which the game checks the servers of HTTPS connections. Two folders are tried,
/// because newer versions of Android keep the certificates elsewhere.
void trustDevice() {
    const std::string folder = Files::shared()->getWritablePath();
    Files::shared()->createDirectory(folder);
    for (const char* system : {"/apex/com.android.conscrypt/cacerts", "/system/etc/security/cacerts"})
        if (authorities::gather(system, folder + "authorities.pem")) return;
}

/// Opens the device's keyboard when the player begins to edit a text, and closes it afterwards.
void followKeyboard() {
    static bool s_open = false;
    bool wanted = TextInput::shared()->getAttached() != nullptr;
    if (wanted != std::exchange(s_open, wanted)) Shell::call(helper, "showKeyboard", "(Z)V", {wanted});
}
}

#define RENDERER(TYPE, NAME) extern "C" JNIEXPORT TYPE JNICALL Java_org_lumo_lib_LumoRenderer_##NAME

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    java::setVM(vm);
    // Log no details below the level `Info`, because other applications may read the device's log. The details contain what players write.
    log::setLevel(log::Level::Info);
    return JNI_VERSION_1_4;
}

/// Called when the shell has created a drawing surface. The first surface starts the game; later ones replace a lost surface.
RENDERER(void, nativeInit)(JNIEnv*, jobject, jint width, jint height) {
    game::frameThread::claim();
    ShellValue assets;
    if (!Shell::call(helper, "getAssetManager", "()Landroid/content/res/AssetManager;", {}, &assets)) return;
    Files::shared()->setAssetReader(java::assetReader(Shell::box(assets)));
    Director* director = Director::getInstance();
    director->setFrameSize(static_cast<float>(width), static_cast<float>(height));
    if (Application::getInstance()) {
        director->restoreContext();
        return;
    }
    std::string folder = Shell::callString(helper, "getWritablePath", "()Ljava/lang/String;");
    if (!folder.empty()) {
        Files::shared()->setWritablePath(folder);
        UserDefaults::sharedUserDefault()->reload();
    }
    trustDevice();
    // Never delete this object, because the game needs it until the process ends.
    auto* game = new game::AppDelegate;
    game->applicationDidFinishLaunching();
    game->applicationBecameActive();
}

RENDERER(void, nativeFrame)(JNIEnv*, jobject) {
    static Rhythm s_rhythm;
    followKeyboard();
    Director::getInstance()->mainLoop(s_rhythm.wait());
    if (!Director::getInstance()->isEnded()) return;
    // End the process. Otherwise, the device may keep it, and the next start would find the ended game in it. Run no destructors, because
    // other threads are still running.
    UserDefaults::sharedUserDefault()->flush();
    _exit(0);
}

RENDERER(void, nativePause)(JNIEnv*, jobject) {
    if (Application* game = Application::getInstance()) game->applicationDidEnterBackground();
}

RENDERER(void, nativeResume)(JNIEnv*, jobject) {
    Application* game = Application::getInstance();
    if (!game) return;
    game->applicationWillEnterForeground();
    game->applicationBecameActive();
}

/// Passes touches to the game. `fingers` contains the touches' ids. Positions are in pixels from the upper left corner.
RENDERER(void, nativeTouches)(JNIEnv* env, jobject, jint phase, jintArray fingers, jfloatArray xs, jfloatArray ys) {
    std::vector<std::pair<int, Point>> touches;
    for (jsize i = 0; i < env->GetArrayLength(fingers); ++i) {
        jint finger = 0;
        jfloat x = 0, y = 0;
        env->GetIntArrayRegion(fingers, i, 1, &finger);
        env->GetFloatArrayRegion(xs, i, 1, &x);
        env->GetFloatArrayRegion(ys, i, 1, &y);
        if (env->ExceptionCheck()) return;
        touches.emplace_back(finger, Director::getInstance()->fromSurface(x, y));
    }
    TouchDispatcher* dispatcher = Director::getInstance()->getTouchDispatcher();
    switch (phase) {
        case Began: dispatcher->touchesBegan(touches); break;
        case Moved: dispatcher->touchesMoved(touches); break;
        case Ended: dispatcher->touchesEnded(touches); break;
        default: dispatcher->touchesCancelled(touches);
    }
}

/// Passes a key of the device to the game. Returns false if the game does not use this key.
RENDERER(jboolean, nativeKey)(JNIEnv*, jobject, jint code) {
    if (code == backKey) Director::getInstance()->getKeypadDispatcher()->dispatchBack();
    if (code == menuKey) Director::getInstance()->getKeypadDispatcher()->dispatchMenu();
    return code == backKey || code == menuKey;
}

RENDERER(void, nativeType)(JNIEnv* env, jobject, jstring text) { TextInput::shared()->insertText(java::toString(env, text)); }
RENDERER(void, nativeDeleteBackward)(JNIEnv*, jobject) { TextInput::shared()->deleteBackward(); }

/// Called when the height of the device's keyboard changes. `height` is in pixels; 0 means that the keyboard is closed.
RENDERER(void, nativeKeyboard)(JNIEnv*, jobject, jfloat height, jfloat seconds) {
    static float s_height = 0;
    Director* director = Director::getInstance();
    float width = director->getWinSize().width, last = std::exchange(s_height, height / director->getScaleFactor());
    KeyboardInfo info{{0, last - s_height, width, s_height}, {0, 0, width, s_height}, seconds};
    if (s_height > 0) {
        TextInput::shared()->keyboardShown(info);
    } else {
        info = {{0, 0, width, last}, {0, -last, width, last}, seconds};
        TextInput::shared()->keyboardHidden(info);
    }
}
