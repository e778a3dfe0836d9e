#include "tests/support/GameStage.h"

#include <utility>

#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/app/SceneContainer.h"
#include "Classes/app/Settings.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/account/LogOut.h"
#include "Classes/model/GlobalData.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/request/lord.h"
#include "Classes/view/guiExt/DoubleTapGuard.h"

using game::GlobalData;
using game::NetManager;

GameStage::GameStage() {
    game::LocalController::shared();
    game::CCLoadSprite::loadCommonResource();
    engine::Director::getInstance()->replaceScene(game::SceneContainer::create());
    servers.serveNamedCommands();
}

GameStage::~GameStage() {
    game::logOut();
    frames(2);
    servers.stop();
    // Remove any dialog that the loading scene has opened meanwhile.
    game::PopupViewController::purgeData();
}

bool GameStage::logIn() {
    NetManager* link = NetManager::getInstance();
    link->setAccount(server::LocalServers::uid);
    game::Settings::set("token", servers.token());
    link->StartConnect("127.0.0.1", std::to_string(servers.game().port()));
    return eventually([] { return GlobalData::shared()->isInitFinish; });
}

void GameStage::settle() {
    for (int round = 0; round < 2; ++round) {
        // The callbacks share ownership of the flag, because they may run after this function has given up waiting.
        const auto isAnswered = std::make_shared<bool>(false);
        const auto answered = [isAnswered] { *isAnswered = true; };
        game::request::activeStatuses(game::Outcome().granted(answered).failed(answered));
        ASSERT_TRUE(eventually([&] { return *isAnswered; }));
    }
    frames(3);
}

void GameStage::doubleTap(engine::Point place) {
    // Lengthen the time within which the game ignores a second tap, so that the second tap is early enough even on a slow machine.
    const double before = std::exchange(game::DoubleTapGuard::seconds, 60);
    for (int count = 0; count < 2; ++count) {
        tap(place);
        settle();
    }
    game::DoubleTapGuard::seconds = before;
}
