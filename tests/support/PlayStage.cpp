/*
 * Starts the application on a writable folder made for each test, brings it to the open city and
 * ends it again. `launch` goes through `quit` first, so one `AppDelegate` at most exists at a
 * time, and `m_game` tells whether there is one to end. The constructor sets the folder, settings
 * and shell function once; a second `launch` therefore finds the same device.
 */
#include "tests/support/PlayStage.h"

#include <cstdlib>

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/AppDelegate.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/SceneController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/receive/account/InitDataParse.h"
#include "Classes/scene/cropscene/ImperialScene.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "engine/device/Files.h"
#include "engine/device/Shell.h"

using namespace game;

PlayStage::PlayStage() {
    // `XDG_DATA_HOME` must name an existing folder. `mkdtemp` replaces the six X in place, hence
    // the mutable string.
    std::string folder = std::string(std::getenv("XDG_DATA_HOME")) + "/device-XXXXXX";
    EXPECT_TRUE(mkdtemp(folder.data()));
    Files::shared()->setWritablePath(folder + "/");
    UserDefaults::sharedUserDefault()->reload();
    // Skip the opening story, which has its own test.
    UserDefaults::sharedUserDefault()->setBoolForKey("played_open_view", true);
    Settings::set("web", servers.web().address());
    Settings::set("token", servers.token());
    Shell::setFunction("org/lumo/ext/CppCallJava", "getPublishChannelId", [](auto&) { return std::string("21102"); });
}

// Runs before the destructor of `GameStage`, so the application ends while the servers still run.
PlayStage::~PlayStage() {
    quit();
    Shell::clearFunctions();
}

void PlayStage::quit() {
    if (!m_game) return;
    // Remove the scene first: with a scene, the log-out would start a new log-in.
    Director::getInstance()->purge();
    Director::getInstance()->setDrawingEnabled(false);
    logOut();
    frames();
    PopupViewController::purgeData();
    SceneController::purgeData();
    m_game.reset();
}

void PlayStage::launch() {
    quit();
    // Needed although `quit` purges too: at the first launch `quit` returns early, and the scene
    // from the constructor of `GameStage` is still there.
    Director::getInstance()->purge();
    Director::getInstance()->setDrawingEnabled(false);
    GameController::purgeData();
    LocalController::shared()->clearLanguage();
    LocalController::shared()->init();
    m_game = std::make_unique<AppDelegate>();
    ASSERT_TRUE(m_game->applicationDidFinishLaunching());
}

// A failed assertion leaves `launch` but not this method, which then still waits for the city.
bool PlayStage::enterCity() {
    launch();
    return eventually([this] { return isInCity(); });
}

bool PlayStage::isInCity() const { return ImperialScene::current() && ImperialScene::current()->isBuilt(); }

YesNoDialog* PlayStage::dialog() const { return dynamic_cast<YesNoDialog*>(PopupViewController::getInstance()->getCurrentPopupView()); }

std::string PlayStage::question() const { return dialog() ? dialog()->getMessage() : ""; }

void PlayStage::confirm() { tap(Point(320, 314)); }

void PlayStage::logInAgain() {
    ASSERT_TRUE(eventually([this] { return question() == game::lang(texts::connectionLost); }));
    seconds(0.7f);
    // The flag is still true from the earlier log-in; without this line the wait below could end
    // at once.
    game::GlobalData::shared()->isInitFinish = false;
    confirm();
    ASSERT_TRUE(eventually([] { return game::GlobalData::shared()->isInitFinish && !game::InitDataParse::isRunning(); }));
}
