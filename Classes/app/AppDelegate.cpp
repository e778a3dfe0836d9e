/*
 * Starts the game and takes it through each change between foreground and background. Launch
 * prepares the writable folder, crash handling, the frame rate and shared resources, then runs one
 * SceneContainer and asks the scene controller for the loading scene. Entering the background
 * stops animation and sound, notes the time and saves; returning starts them again, clears the
 * background flag and then informs the observers and the world controller.
 */
#include "Classes/app/AppDelegate.h"

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/app/shell/CCDevice.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/view/popup/world/march/BattleView.h"
#include "crashDumper/CCCrashHandler.h"
#include "engine/device/Audio.h"
#include "engine/device/Files.h"
#include "engine/text/GlyphPages.h"

namespace game {

namespace {
constexpr int comeBackNotice = 987;
constexpr int secondsToNotice = 60;
// A frame lasts 1/48 s, about 20.8 ms, which gives 48 frames per second.
constexpr double frameSeconds = 1.0 / 48;
}

AppDelegate::~AppDelegate() { AudioEngine::end(); }

bool AppDelegate::applicationDidFinishLaunching() {
    std::string folder = Files::shared()->getWritablePath();
    Files::shared()->createDirectory(folder);
    CCCrashHandler::sharedHandler()->init(folder);
    Director* director = Director::getInstance();
    director->setAnimationInterval(frameSeconds);
    CCLoadSprite::prepareScene(SCENE_ID_LOADING);
    GlyphPages::shared().prepare();
    LocalController::shared();
    CCLoadSprite::loadCommonResource();
    director->runWithScene(SceneContainer::create());
    // Must follow the creation of the container, whose init registers it with the scene
    // controller.
    scenes()->gotoLoading();
    return true;
}

void AppDelegate::applicationDidEnterBackground() {
    Director* director = Director::getInstance();
    director->pause();
    director->stopAnimation();
    AudioEngine::sharedEngine()->pauseBackgroundMusic();
    AudioEngine::sharedEngine()->pauseAllEffects();
    // Release unused images, because a device with little free memory ends the largest applications first.
    FrameCache::shared()->removeUnused();
    data()->isInBackground = true;
    data()->backgroundTime = data()->getWorldTime();
    // Save everything when the game goes to the background, because the system may end it there without a warning.
    post("draft.keep");
    BattleView::keepChoice();
    // Flush last, so that anything the steps above have put into the defaults is written too.
    defaults()->flush();
    // The id is the one that applicationWillEnterForeground cancels. A player who leaves during
    // loading gets no notice.
    if (scenes()->getCurrentSceneId() != SCENE_ID_LOADING) CCDevice::pushNotice(comeBackNotice, secondsToNotice, "", "", "");
}

void AppDelegate::applicationWillEnterForeground() {
    CCDevice::cancelNotice(comeBackNotice);
    Director* director = Director::getInstance();
    director->resume();
    director->startAnimation();
    // A missing key counts as true, so music resumes unless the setting is off.
    if (defaults()->getBoolForKey("isBGMusicOn", true)) AudioEngine::sharedEngine()->resumeBackgroundMusic();
    AudioEngine::sharedEngine()->resumeAllEffects();
    // Cleared before the post, so that observers already see the game in the foreground.
    data()->isInBackground = false;
    post("applicationWillEnterForeground");
    world()->doWhenBackToGame(nullptr, false);
}

}
